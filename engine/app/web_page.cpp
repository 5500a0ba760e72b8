#include "engine/app/web_page.hpp"

#include "engine/app/devices.hpp"

namespace qf {

WebPage& web_page() {
    static WebPage none;
    return none;
}

}
