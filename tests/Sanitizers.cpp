// Settings of the sanitizers, built into every test program so that it can also be started by hand.
extern "C" {

// The last option: the leak checker guesses where loaded libraries keep thread-local data, and sometimes
// crashes when the guess is wrong.
const char* __asan_default_options() {
  return "detect_leaks=1:allocator_may_return_null=1:detect_stack_use_after_return=1:"
         "intercept_tls_get_addr=0";
}
const char* __ubsan_default_options() { return "print_stacktrace=1"; }
const char* __lsan_default_options() { return "print_suppressions=0"; }

// The graphics driver and the desktop's libraries leak a little memory.
const char* __lsan_default_suppressions() {
  return "leak:<unknown "
         "module>\nleak:libgallium\nleak:swrast_dri\nleak:libEGL\nleak:libSDL2\nleak:libfontconfig\n"
         "leak:libdbus\n";
}

// Libraries of the system that weren't built for the thread sanitizer. The last line: they lock a mutex
// unseen, but where a function ends with the unlock, that seems to come from its caller.
const char* __tsan_default_suppressions() {
  return "called_from_lib:libSDL2-2\n"
         "called_from_lib:libSDL2_mixer\n"
         "called_from_lib:libcurl\n"
         "called_from_lib:libglib\n"
         "called_from_lib:libgobject\n"
         "called_from_lib:libsecret\n"
         "called_from_lib:libgio\n"
         "mutex:SdlAudio\n";
}
}
