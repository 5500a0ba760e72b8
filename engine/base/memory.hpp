#pragma once

namespace qf {

double
memory_in_use_mib();  // of this program, without its code and libraries; 0 where the system doesn't tell

}
