#include "screens/character/mounts_tab.hpp"

namespace qf {

void MountsTab::build() {}

}
