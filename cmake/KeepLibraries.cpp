// For tests under the address sanitizer: graphics drivers stay loaded to the end, so that what they keep is
// reported with their names, and cmake/leaks.txt can tell it from what we lose.
extern "C" __attribute__((visibility("default"))) int dlclose(void*) { return 0; }
