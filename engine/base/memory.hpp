#pragma once

namespace qf {

// Of this program, without its code and libraries; 0 where the system doesn't tell.
double memory_in_use_mib();
// From now on what takes a megabyte or more goes back to the system as soon as it is free. The program would
// keep it for later, and never find the time to give it back.
void return_freed_memory();

}
