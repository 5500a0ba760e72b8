#include "screens/character/attributes_tab.hpp"

namespace qf {

void AttributesTab::build() {}

}
