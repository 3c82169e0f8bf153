// What tests use besides the standard headers.
#define GTEST_HAS_PTHREAD 1 // as the test library has it on the command line
#include <gmock/gmock.h>
#include <gtest/gtest.h>
