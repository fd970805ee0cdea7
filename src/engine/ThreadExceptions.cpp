// For the thread sanitizer, which the preset "thread" builds with. Libraries that weren't built for it seem to have
// races: it doesn't see how their own threads wait for each other. What it still reports is ours.

#if !defined(__SANITIZE_THREAD__) && defined(__has_feature)
#if __has_feature(thread_sanitizer)
#define __SANITIZE_THREAD__
#endif
#endif

#ifdef __SANITIZE_THREAD__
extern "C" const char* __tsan_default_suppressions();
extern "C" const char* __tsan_default_suppressions() {
  return "race:_dri.so\n"  // the graphics driver; in newer versions the next one
         "race:libgallium\n"
         "race:libopenal\n"
         "race:libpulse\n";
}
#endif
