#pragma once

namespace qf {

// Of this program, without its code and libraries; 0 where the system doesn't tell.
double memory_in_use_mib();
void give_back_free_memory();  // to the system, which the program would keep for later

}
