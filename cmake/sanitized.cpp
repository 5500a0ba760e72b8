// Only for builds with sanitizers. Keeps graphics drivers loaded: memory held by an unloaded driver would be
// reported as a leak without function names, which no suppression could match.
extern "C" int dlclose(void*) { return 0; }

// These allocations live until the program ends: the certificates of several simultaneous guests, which only
// tests have, and the resolver's state for an abandoned DNS lookup.
extern "C" const char* __lsan_default_suppressions() { return "leak:libcrypto.so\nleak:res_context_send"; }
