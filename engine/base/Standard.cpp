// Standard.h is in front of every file.

#if defined(__GLIBCXX__) && !defined(__clang__)
ENGINE_STANDARD_TEMPLATES();
#endif
