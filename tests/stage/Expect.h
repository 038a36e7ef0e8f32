#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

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
