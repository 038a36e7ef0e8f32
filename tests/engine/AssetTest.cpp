/*
 * Checks how assets are found by path or by name. Each test writes files into a temporary folder
 * that is registered with Assets for as long as a Resources object lives, then asks for texts
 * through TextOf. A failed load comes back as "none", so hits and misses can be compared in the
 * same way.
 */
#include "engine/core/Describe.h"
#include "engine/scene/Template.h"
#include "stage/Expect.h"
#include "stage/TempFolder.h"

namespace {

struct Resources : TempFolder {
  Resources(std::initializer_list<std::pair<std::string, std::string>> files) {
    for (const auto& [file, content] : files) Write(file, content);
    Assets::AddFolder(path);
  }
  ~Resources() { Assets::RemoveFolder(path); }
};

std::string TextOf(std::string_view path) {
  const auto asset = Assets::Load<TextAsset>(path);
  return asset ? asset->text : "none";
}

}  // namespace

TEST(Assets, BuiltInResourcesHaveNamesOfTheirOwn) {
  EXPECT_TRUE(Assets::Has("art/SpriteShapes"));
  EXPECT_NE(TextOf("data/config/AudioConfig"), "none");
}

TEST(Assets, AFolderThatIsCalledLikeATableIsOne) {
  // The later name comes first here, sea.csv repeats the header and air.csv has no final line
  // break. The joined text must still be in name order, with one header and a break after Quill.
  const Resources resources{{"data/texts/Pets.csv/sea.csv", "Key,Name\nSeal,Sam\n"},
                            {"data/texts/Pets.csv/air.csv", "Key,Name\nOwl,Quill"}};
  EXPECT_EQ(TextOf("Pets"), "Key,Name\nOwl,Quill\nSeal,Sam\n");
  EXPECT_EQ(TextOf("sea"), "none");
}

TEST(Assets, AreFoundByPathAndSomeByName) {
  const Resources resources{{"data/config/Time.json", "1"},    {"data/texts/en/Names.csv", "2"},
                            {"data/Bags & Boxes.txt", "3"},    {"data/config/v1.2.json", "4"},
                            {"data/texts/Notes.unknown", "5"}, {"intro/Names.csv", "6"}};
  // Only the last extension is dropped, so v1.2.json answers to v1.2 and not to v1. Names.csv
  // below data/texts also answers to shorter paths, while Time.json below data/config needs its
  // full one.
  const std::pair<std::string, std::string> cases[] = {
      {"data/config/Time", "1"},
      {"Time", "none"},
      {"data/config/time", "none"},
      {"data/config/Time.json", "none"},
      {"Names", "2"},
      {"en/Names", "2"},
      {"data/texts/en/Names", "2"},
      {"intro/Names", "6"},
      {"data/config/v1.2", "4"},
      {"", "none"},
      {"data/Bags & Boxes", "3"},
      {"data/config/v1", "none"},
      {"Notes", "none"},
      {"data/config", "none"},
      {"data/config/../config/Time", "none"},
      {resources.path + "/data/config/Time", "none"},
      {"/data/config/Time", "none"},
  };
  for (const auto& [path, text] : cases) EXPECT_EQ(TextOf(path), text) << path;
}
