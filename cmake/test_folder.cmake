# Read by ctest. Tests save many hunters, and each save waits for the disk, so their files are kept in memory.
if(NOT DEFINED ENV{TMPDIR} AND IS_DIRECTORY /dev/shm)
    set(ENV{TMPDIR} /dev/shm)
endif()
