// Only in builds with sanitizers. Graphics drivers stay loaded to the end: what an unloaded one still holds
// would count as a leak, without a name to excuse it by.
extern "C" int dlclose(void*) { return 0; }
