#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Type.h"
#include "plate/plate/AlphaPlateConfig.h"

/// The files that the generators write and the catalogues read, numbered from 1. Words and plates hold the
/// letters A to Z only, so that the rest of the game can count on it: an entry with anything else is left
/// out.
///
/// Load gives none at the end of a series. A missing first file, an unreadable one, and one that had entries
/// left out are each one error in the log.

struct CatalogueFile {
  int leftOut = 0;
  std::string firstFault;  ///< where and why
};

/// { "STONE": 0.1, … }
struct WordFile : CatalogueFile {
  std::vector<std::pair<std::string, float>> difficulties;

  static std::string GetName(int number);  ///< without its extension
  static std::shared_ptr<const WordFile> Load(int number);
  void ReadDocument(const JsonView& json);

  BOOST_DESCRIBE_CLASS(WordFile, (), (ReadDocument), (), ())
};

/// [ { "l": "TEA", "w": ["AT", "EAT", "TEA"] }, … ]
struct PlateFile : CatalogueFile {
  /// The name of the file with those that a new grade has taken out of the series.
  static constexpr const char* RETIRED = "retired_plates";

  AlphaPlates plates;

  static std::string GetName(int plateSize, int number);
  static std::shared_ptr<const PlateFile> Load(int plateSize, int number);
  static std::shared_ptr<const PlateFile> LoadRetired();
  void ReadDocument(const JsonView& json);

  BOOST_DESCRIBE_CLASS(PlateFile, (), (ReadDocument), (), ())
};
