#include "screens/browser/page_news.hpp"

#include "engine/app/web_page.hpp"

namespace qf {

PageNews::PageNews(const ScreenNeeds& needs)
    : levels_(needs.session.level_gained.connect(
          [&page = needs.devices.page](int level) { page.call("starveilLevel", level); })) {}

}
