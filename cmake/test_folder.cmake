# Read by ctest. Tests save many hunters, and each save waits until the disk has it: so they write into memory.
if(NOT DEFINED ENV{TMPDIR} AND IS_DIRECTORY /dev/shm)
    set(ENV{TMPDIR} /dev/shm)
endif()
