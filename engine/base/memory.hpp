#pragma once

namespace qf {

// Memory used by this program, without its code and libraries; 0 if the system doesn't report it.
double memory_in_use_mib();
// From now on, blocks of a megabyte or more are returned to the system as soon as they are freed. By default,
// the program would keep them for reuse.
void return_freed_memory();

}
