/*
 * Builds content packs from folders or from ZIP archives in memory, opens them, and checks what
 * they deliver, how they depend on one another and how they are cached after a download. Packs are
 * opened from files in temporary folders, and downloads come from a local HTTP server within the
 * test. A download needs the world to be stepped until its request is done, which Await does. The
 * cache knows a pack by its address and version together, so several tests change what the server
 * sends while keeping one of the two. Damaged, forbidden or outdated input must end in a null
 * result or an error text.
 */
#include <filesystem>
#include <thread>

#include "engine/assets/ContentPack.h"
#include "engine/assets/PackBuilder.h"
#include "engine/assets/PackCache.h"
#include "engine/assets/Zip.h"
#include "engine/core/Describe.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/system/Files.h"
#include "stage/Expect.h"
#include "stage/HttpServer.h"
#include "stage/TempFolder.h"

namespace {

// Holds a template by name only, so that a test can see in which pack the name is looked up when
// it is used later.
struct Shelf : Component {
  Template<> tile;
  BOOST_DESCRIBE_CLASS(Shelf, (Component), (tile), (), ())
};

// Gives up after 10,000 frames, which last at least ten seconds because of the sleep. It returns
// the request it was given, so a temporary pointer passed in lives just to the end of the caller's
// full expression.
PackRequest& Await(PackRequest& request) {
  for (int frame = 0; frame < 10000 && !request.done; ++frame) {
    World::Step(0.001);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_TRUE(request.done);
  return request;
}

/// A pack with this content, or none when it is refused.
std::shared_ptr<ContentPack> OpenPack(const std::string& bytes) {
  // Each call writes a file of its own (pack1, pack2 and so on), so opening another pack does not
  // overwrite the file of one that is still in use. The folder stays until the process ends.
  static const TempFolder folder;
  static int count = 0;
  return ContentPack::Open(folder.Write("pack" + std::to_string(++count), bytes));
}

// Returns a word for a missing asset, so that it can be told from a file that is there but empty.
std::string TextOf(ContentPack& pack, std::string_view name) {
  const auto asset = pack.Load<TextAsset>(name);
  return asset ? asset->text : "none";
}

}  // namespace

REGISTER_TYPE(Shelf)

TEST(ContentPack, ManifestNamesAllThatAPackNeeds) {
  const TempFolder source, output;
  source.Write("default_data/config/ShopConfig.json", "{ \"prices\": [1, 2] }");
  source.Write("default_data/dependencies.txt", "levels\n");
  source.Write("levels/Level 1 & 2.txt", std::string(100000, 'x'));
  source.Write("levels/dependencies.txt", "words\nui\n");
  source.Write("ui/Names.csv", "Ann\nBob");
  source.Write("words/Words.txt", "STONE");
  source.Write("words/dependencies.txt", "default_data\n");
  source.Write("README.txt", "stands in no pack");
  const std::string android = output.path + "/Android";
  ASSERT_TRUE(PackBuilder::Build(source.path, android));

  const auto manifest = PackManifest::From(*ContentPack::Open(android + "/Android.manifest"));
  ASSERT_TRUE(manifest);
  EXPECT_THAT(manifest->PackNames(), testing::ElementsAre("default_data", "levels", "ui", "words"));
  // The lists go on through the dependencies of dependencies: default_data names levels, which
  // names words and ui. As words names default_data again, they form a ring; the walk must end
  // there, and no pack appears in its own list.
  EXPECT_THAT(manifest->DependenciesOf("default_data"), testing::ElementsAre("levels", "words", "ui"));
  EXPECT_THAT(manifest->DependenciesOf("words"), testing::ElementsAre("default_data", "levels", "ui"));
  // The hash covers the bytes of the finished pack file, not those of its sources.
  EXPECT_EQ(manifest->HashOf("ui"), ContentHash::Of(*Files::Read(android + "/ui")));
  EXPECT_FALSE(manifest->HashOf("unknown").IsValid());

  const auto data = ContentPack::Open(android + "/default_data");
  // The file dependencies.txt only steers the build and does not become an asset. The next line
  // also shows that names are found in any case.
  EXPECT_THAT(data->AssetPaths(), testing::ElementsAre("default_data/config/ShopConfig.json"));
  EXPECT_EQ(TextOf(*data, "shopconfig"), "{ \"prices\": [1, 2] }");
  EXPECT_EQ(TextOf(*ContentPack::Open(android + "/levels"), "level 1 & 2"), std::string(100000, 'x'));

  source.Write("ui/dependencies.txt", "sounds\n");
  ExpectError("ui depends on sounds, which is missing");
  EXPECT_FALSE(PackBuilder::Build(source.path, android));
}

TEST(ContentPack, TemplatesFindWhatStandsInTheirPackFirst) {
  const TempFolder builtIn;
  builtIn.Write("data/templates/Tile.json", R"({ "name": "built-in tile" })");
  builtIn.Write("data/templates/Frame.json", R"({ "name": "built-in frame" })");
  Assets::AddFolder(builtIn.path);
  auto pack = OpenPack(WriteZip({
      {"assets/templates/Tile.json",
       R"({ "template": "Tile", "name": "tile", "children": [ { "name": "Shine" } ] })"},
      {"assets/templates/Shelf.json", R"({ "name": "shelf", "components": { "Shelf": { "tile": "Tile" } },
          "children": [ { "template": "Tile" }, { "template": "Frame" }, { "template": "Lamp" } ] })"},
  }));
  // No later line uses this pack by name. It is here because neither the first pack nor the
  // built-in folder has a Lamp.
  auto other = OpenPack(WriteZip({{"templates/Lamp.json", R"({ "name": "lamp" })"}}));

  SceneObject& shelf = SceneObject::Copy(*pack->Load<TemplateAsset>("shelf")->object);
  EXPECT_TRUE(shelf.Find("tile/Shine")) << "the pack's tile extends the built-in one of the same name";
  EXPECT_TRUE(shelf.Find("built-in frame"));
  EXPECT_TRUE(shelf.Find("lamp"));
  EXPECT_EQ(shelf.GetComponent<Shelf>()->tile->name, "tile") << "looked up long after the template was read";
  // Outside a pack the same name means the built-in template.
  EXPECT_EQ(Template<>("Tile")->name, "built-in tile");

  // Unloading empties the pack's own list of names, but the template that the shelf already holds
  // can still be copied.
  pack->Unload();
  EXPECT_EQ(pack->Load("tile"), nullptr);
  EXPECT_TRUE(pack->AssetPaths().empty());
  EXPECT_EQ(shelf.GetComponent<Shelf>()->tile.Copy(&shelf).name, "tile") << "what is shown keeps its assets";
  Assets::RemoveFolder(builtIn.path);
}

TEST(ContentPack, HostilePacksAreRefusedOrHarmless) {
  const std::string honest =
      WriteZip({{"a/One.txt", "first"}, {"b/one.txt", "second"}, {"Big.txt", std::string(90000, 'x')}});
  // Both paths give the name one, because folders and case do not count.
  EXPECT_EQ(TextOf(*OpenPack(honest), "one"), "first") << "of two files with one name the first one counts";

  // Changes a number of the last entry in the directory, which ends 22 bytes before the file does.
  const size_t entry = honest.size() - 22 - 46 - std::string("Big.txt").size();
  // Overwrites as many bytes as it is given, so the length and all other offsets stay valid. In a
  // directory entry of a ZIP file 0 is the signature, 8 the flags, 10 the compression method, 16
  // the checksum, 20 the packed size, 24 the unpacked size and 42 the place of the file's local
  // header. Numbers have their lowest byte first. The entry is found by counting 46 fixed bytes
  // and the name back from the end record, which needs Big.txt to be the last file and to have no
  // extra field or comment.
  const auto changed = [&](size_t offset, std::string bytes) {
    return std::string(honest).replace(entry + offset, bytes.size(), bytes);
  };
  const std::pair<std::string, std::string> refused[] = {
      {"is no ZIP file, or cut off", ""},
      {"is no ZIP file, or cut off", std::string(100000, 'P')},
      {"a forbidden path", WriteZip({{"../../escape.txt", "x"}})},
      {"a forbidden path", WriteZip({{"/etc/cron.d/escape.txt", "x"}})},
      {"a forbidden path", WriteZip({{"a\\..\\escape.txt", "x"}})},
      {"a forbidden path", WriteZip({{std::string(60000, '/') + "a.txt", "x"}})},
      {"is encrypted", changed(8, "\1")},
      {"unknown way", changed(10, "\x0c")},
      {"too large: Big.txt", changed(24, "\xfe\xff\xff\xff")},
      {"is no ZIP file, or cut off", changed(0, "x")},
  };
  for (const auto& [reason, bytes] : refused) {
    ExpectError(reason);
    EXPECT_EQ(OpenPack(bytes), nullptr) << reason;
  }

  ExpectError("Big.txt: is damaged");
  // These packs open, and the damage comes out only when the file is loaded. The second change
  // turns the size 90000 (0x15F90) into 89857 (0x15F01).
  for (const std::string& bytes : {changed(16, "x"), changed(24, "\1"), changed(42, "\2")})
    EXPECT_EQ(TextOf(*OpenPack(bytes), "big"), "none");
  // The packed size now claims 16,777,215 bytes, more than the archive has. Refusing the file or
  // still reading it whole are both accepted, but not a wrong text.
  EXPECT_THAT(TextOf(*OpenPack(changed(20, "\xff\xff\xff")), "big"),
              testing::AnyOf("none", std::string(90000, 'x')));

  std::vector<std::pair<std::string, std::string>> many;
  // Every name occurs twice: 1999 gives 0/1999.txt and 3999 gives 1/1999.txt. The files are empty,
  // so a found one reads as an empty text.
  for (int i = 0; i < 4000; ++i)
    many.emplace_back(std::to_string(i / 2000) + '/' + std::to_string(i % 2000) + ".txt", "");
  EXPECT_EQ(TextOf(*OpenPack(WriteZip(many)), "1999"), "");
}

TEST(ContentPack, ManifestsCanBeMissingOrMalformed) {
  EXPECT_EQ(PackManifest::From(*OpenPack(WriteZip({{"other.json", "{}"}}))), nullptr);
  // One text is cut off, one has a hash that is too short, and one has a number where the packs
  // should be.
  for (const std::string text : {"{", R"({"packs": {"ui": {"hash": "12"}}})", R"({"packs": 5})"}) {
    ExpectError("The manifest of the packs: ");
    EXPECT_EQ(PackManifest::From(*OpenPack(WriteZip({{"manifest.json", text}}))), nullptr) << text;
  }
}

TEST(PackCache, DownloadsAVersionOnce) {
  HttpServer server;
  const std::string first = WriteZip({{"Words.txt", "STONE"}}), second = WriteZip({{"Words.txt", "NOTES"}});
  const std::string url = server.Url("/Android/words");
  const ContentHash version = ContentHash::Of(first);

  server.Set("/Android/words", {.body = first});
  // The second request is made before the first has finished, and both must get the pack. Neither
  // may be done before the world is stepped.
  const auto request = PackCache::Request(url, version), same = PackCache::Request(url, version);
  EXPECT_FALSE(request->done || PackCache::Has(url, version));
  EXPECT_EQ(TextOf(*Await(*request).pack, "words"), "STONE");
  EXPECT_EQ(TextOf(*Await(*same).pack, "words"), "STONE");
  EXPECT_EQ(request->progress, 1);
  EXPECT_EQ(request->error, "");

  // The address now delivers other content. The old version must still come from the cache, and
  // the new hash must count as a different entry.
  server.Set("/Android/words", {.body = second});
  const size_t asked = server.Requests().size();
  EXPECT_EQ(TextOf(*Await(*PackCache::Request(url, version)).pack, "words"), "STONE");
  EXPECT_EQ(server.Requests().size(), asked) << "it should have come from the cache";
  EXPECT_EQ(TextOf(*Await(*PackCache::Request(url, ContentHash::Of(second))).pack, "words"), "NOTES");

  PackCache::Remove(url, version);
  EXPECT_FALSE(PackCache::Has(url, version));
  EXPECT_TRUE(PackCache::Has(url, ContentHash::Of(second)));
  PackCache::Clear();
  EXPECT_FALSE(PackCache::Has(url, ContentHash::Of(second)));
  EXPECT_TRUE(Await(*PackCache::Request(url, ContentHash::Of(second))).pack)
      << "the cache goes on after it was cleared";
}

TEST(PackCache, KeepsOnlySoundPacksOfTheRightVersion) {
  HttpServer server;
  const std::string pack = WriteZip({{"Words.txt", "STONE"}});
  server.Set("/pack", {.body = pack});
  server.Set("/text", {.body = "<html>Please log in</html>"});
  server.Set("/cut", {.body = pack, .sentBytes = 30});
  // A version made from a number says nothing about the content, so any sound pack is accepted for
  // it. The version {1, 2} in the second case is compared with the content and does not fit.
  const ContentHash number = ContentHash::FromNumber("1519905600");
  const struct {
    std::string path;
    ContentHash version;
    std::string error;
  } cases[] = {
      {"/pack", number, ""},
      {"/pack", {1, 2}, "the file is another version of the pack"},
      {"/text", number, "the file is no sound pack"},
      {"/cut", number, "partial file"},
      {"/missing", number, "the server answered 404"},
  };
  ExpectError("is no ZIP file");
  for (const auto& test : cases) {
    // A case with an error text must leave neither a pack nor an entry in the cache.
    const auto request = PackCache::Request(server.Url(test.path), test.version);
    EXPECT_THAT(Await(*request).error, testing::HasSubstr(test.error)) << test.path;
    EXPECT_EQ(request->pack != nullptr, test.error.empty()) << test.path;
    EXPECT_EQ(PackCache::Has(server.Url(test.path), test.version), test.error.empty()) << test.path;
  }

  // A pack that was damaged on the disk is fetched again.
  const std::filesystem::directory_iterator cached(Files::DataFolder() + "/packs");
  // Takes the first file of the folder, so the pack to be damaged must be the only one there.
  Files::Replace(cached->path(), "damaged");
  EXPECT_TRUE(Await(*PackCache::Request(server.Url("/pack"), number)).pack);

  server.Set("/slow", {.body = pack, .delay = 5});
  // The server is still waiting when the request is cancelled. A cancelled request does not become
  // done, so Await must not be used on it.
  const auto cancelled = PackCache::Request(server.Url("/slow"), number);
  for (int frame = 0; frame < 3; ++frame) World::Step(0.001);
  cancelled->Cancel();
  World::Step(0.001);
  EXPECT_FALSE(cancelled->done);
}

TEST(ContentHash, HasATextForm) {
  const ContentHash hash = ContentHash::Of("STONE");
  EXPECT_EQ(ContentHash::Parse(hash.ToString()), hash);
  EXPECT_EQ(hash.ToString().size(), 32);
  EXPECT_NE(ContentHash::FromNumber("1519905600"), ContentHash::FromNumber("1519905601"));
  // One text has the right length but letters that are no hex digits. The last has a sign, which a
  // plain number parser such as strtoull would let pass.
  for (const std::string text :
       {"", "12", "zz345678901234567890123456789012", "+2345678901234567890123456789012 "})
    EXPECT_EQ(ContentHash::Parse(text), std::nullopt) << text;
  // The last number is larger than 64 bits can hold (18446744073709551615).
  for (const std::string text : {"", "0", "12a", "99999999999999999999"})
    EXPECT_FALSE(ContentHash::FromNumber(text).IsValid()) << text;
}

TEST(PackCache, FetchesAPackAgainWhoseContentHasRottedOnTheDisk) {
  HttpServer server;
  std::string pack = WriteZip({{"Words.txt", "STONE"}});
  const ContentHash version = ContentHash::Of(pack);
  server.Set("/pack", {.body = pack});
  Await(*PackCache::Request(server.Url("/pack"), version));

  const std::filesystem::directory_iterator cached(Files::DataFolder() + "/packs");
  // The changed text is as long as the old one, so the archive keeps its structure and only a
  // check of the content can notice it. The search needs WriteZip to store this short text
  // uncompressed; otherwise find gives npos and replace throws.
  Files::Replace(cached->path(), pack.replace(pack.find("STONE"), 5, "ST0NE"));
  EXPECT_EQ(TextOf(*Await(*PackCache::Request(server.Url("/pack"), version)).pack, "words"), "STONE");
}

TEST(PackBuilder, NamesTheManifestAlsoAfterAFolderWithASlash) {
  const TempFolder source, output;
  source.Write("words/Words.txt", "STONE");
  // With a slash at the end std::filesystem gives an empty filename, yet the manifest must still
  // be named after the folder.
  EXPECT_TRUE(PackBuilder::Build(source.path + '/', output.path + "/Android/"));
  EXPECT_TRUE(Files::Exists(output.path + "/Android/Android.manifest"));
}

TEST(PackBuilder, MakesNoPackThatTheGameWouldRefuse) {
  const TempFolder source, output;
  // A backslash is an ordinary character in a file name here, but opening a pack with such a path
  // is refused as forbidden. The builder therefore has to fail first.
  source.Write("words/Back\\slash.txt", "STONE");
  ExpectError("cannot hold words/Back\\slash.txt");
  EXPECT_FALSE(PackBuilder::Build(source.path, output.path));
}
