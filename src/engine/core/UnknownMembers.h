#pragma once

#include <set>
#include <string>

/// While one lives, it notes each member that is read from JSON and that its class does not have, as
/// "BlitzConfig.startingTme". The save of a later version has some, and is read without a word; in a document
/// of this version they are slips.
class UnknownMembers {
 public:
  UnknownMembers();
  UnknownMembers(const UnknownMembers&) = delete;
  ~UnknownMembers();

  std::set<std::string> names;
};
