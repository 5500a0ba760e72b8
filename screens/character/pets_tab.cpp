#include "screens/character/pets_tab.hpp"

namespace qf {

void PetsTab::build() {}

}
