// Only in builds with sanitizers. Graphics drivers stay loaded to the end: what an unloaded one still holds
// would count as a leak, without a name to excuse it by.
extern "C" int dlclose(void*) { return 0; }

// Several guests at once, as only tests have them, keep their certificates to the end. So does a look-up that nobody
// waits for any more what the system works with.
extern "C" const char* __lsan_default_suppressions() { return "leak:libcrypto.so\nleak:res_context_send"; }
