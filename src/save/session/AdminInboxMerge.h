#pragma once

#include <string>

/// The admin inbox as the backend has it now, with the claims that a device's older copy records. Gifts that
/// came since stay, and those that were withdrawn stay away.
std::string MergeAdminInbox(const std::string& stored, const std::string& rescued);

/// The admin inbox of an account whose game gives way, with those unclaimed gifts of another that it lacks.
/// What its own gifts gave is lost with that game: so they wait again, save those that the other has opened.
std::string AddGifts(const std::string& inbox, const std::string& other);
