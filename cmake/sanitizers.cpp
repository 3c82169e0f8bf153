// With what every program of a sanitized build begins. What ASAN_OPTIONS and UBSAN_OPTIONS say goes over it.

/// Java handles some memory faults itself, and never gives back what it keeps for the process.
extern "C" const char* __asan_default_options()
{
    return "handle_segv=0:detect_leaks=0";
}

extern "C" const char* __ubsan_default_options()
{
    return "print_stacktrace=1";
}
