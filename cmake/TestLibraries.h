// The same for tests.

#define GTEST_HAS_PTHREAD 1  // as its package says to the compiler
#include <gmock/gmock.h>
#include <gtest/gtest.h>
