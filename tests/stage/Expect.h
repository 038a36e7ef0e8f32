#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <boost/describe/enum_to_string.hpp>
#include <boost/describe/members.hpp>
#include <string>
#include <vector>

/// Every test fails on an error line in the log that it did not announce.
void WatchTheLog();

/// The next part of the test may log errors that contain this text, and has to log at least one.
void ExpectError(std::string text);
void AllowError(std::string text);  ///< the same, but there need not be one

/// All lines since the test began, as "warning: Cannot …".
std::vector<std::string> LoggedLines();
/// But for the one that this build always gives: it has no account at the remote log.
std::vector<std::string> LoggedWarnings();
bool HasLogged(const std::string& text);
int CountLogged(const std::string& text);
void ForgetLogged();

/// How failures show described enumerations, and described classes, whose members are those that a document
/// would have.
template <class T>
  requires boost::describe::has_describe_enumerators<T>::value
void PrintTo(const T& value, std::ostream* out) {
  *out << boost::describe::enum_to_string(value, "no enumerator");
}
void PrintDescribed(const void* object, const std::type_info& cpp, std::ostream& out);
template <class T>
  requires boost::describe::has_describe_members<T>::value
void PrintTo(const T& value, std::ostream* out) {
  PrintDescribed(&value, typeid(T), *out);
}
namespace Quorvane {
using ::PrintTo;
}
