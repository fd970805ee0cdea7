// Exceptions for the thread sanitizer, which the preset "thread" builds with. It reports false races in libraries that
// weren't built with it, because it can't see how their threads wait for each other. All that it still reports are
// races of our own.

#if !defined(__SANITIZE_THREAD__) && defined(__has_feature)
#if __has_feature(thread_sanitizer)
#define __SANITIZE_THREAD__
#endif
#endif

#ifdef __SANITIZE_THREAD__
extern "C" const char* __tsan_default_suppressions();
extern "C" const char* __tsan_default_suppressions() {
  return "race:_dri.so\n"  // the graphics driver; newer versions are called libgallium
         "race:libgallium\n"
         "race:libopenal\n"
         "race:libpulse\n";
}
#endif
