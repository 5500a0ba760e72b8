#include "screens/character/biomes_tab.hpp"

namespace qf {

void BiomesTab::build() {}

}
