// What the sanitisers' libraries ask the program for as it starts.

// The font library keeps what it found until the program ends.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\n"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }
// The sanitiser misreads where some libraries keep their threads' data, and crashes as it looks for leaks there.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
