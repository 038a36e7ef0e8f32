/*
 * Feeds damaged copies of the game's own files to the asset loaders, the JSON reader and the pack
 * reader, and checks that each either makes something usable or fails in the expected way. The
 * number of the round seeds the random choices of file and damage, so a failing round can be
 * repeated from its number. An asset that still loads is put into the world, stepped and asked for
 * its meshes, because some damage shows only in use. The world is cleared after each such asset so
 * that rounds do not mix. The last two tests give the picture reader fixed bad input instead.
 */
#include <filesystem>
#include <random>

#include "engine/assets/ContentPack.h"
#include "engine/assets/Zip.h"
#include "engine/audio/Audio.h"
#include "engine/core/Json.h"
#include "engine/drawing/Graphic.h"
#include "engine/drawing/Image.h"
#include "engine/motion/AnimatorController.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/system/Files.h"
#include "engine/text/Font.h"
#include "engine/text/TextLayout.h"
#include "stage/Expect.h"
#include "stage/Setting.h"
#include "stage/TempFolder.h"

/// Damages the game's own files in many ways and loads them. BAD_INPUT=100000 tries that many; the first
/// cases are the same in every run.

namespace {

int Rounds(int usually) {
  return Setting("BAD_INPUT", usually);
}

// The C++ standard fixes the sequence of this engine, and plain remainders are taken from it
// instead of a standard distribution, whose results may differ between libraries. Each draw moves
// the sequence on, so adding, removing or reordering one changes all later choices of the round.
class Vandal {
 public:
  explicit Vandal(unsigned seed) : m_random(seed) {}

  // An end of 0 gives 0 without drawing, so the size of an empty string may be passed. Otherwise
  // the result stays below the end: Below(7) is 0 to 6.
  size_t Below(size_t end) { return end ? m_random() % end : 0; }
  // The list must not be empty, since index 0 is read even then.
  template <class List>
  const auto& OneOf(const List& list) {
    return list[Below(std::size(list))];
  }

  /// Most damage leaves a document unreadable. This changes only its values, and so gets further.
  std::string Falsify(const std::string& document) {
    // All of these are valid JSON, so the changed document can still be written and read. Some
    // strain the number types: 1e300 is beyond a float, and 2147483647 is the largest 32-bit int.
    static const char* const values[] = {"0",    "-1",   "1e-30", "1e11", "-1e30", "1e300",  "2147483647",
                                         "null", "true", "\"\"",  "[]",   "{}",    "[null]", "[[1]]"};
    Value root = ReadJsonValue(document);
    // Makes one to three changes. The pointers are gathered anew for each, because replacing a
    // value frees whatever was below it and leaves the old pointers dangling. The root is among
    // them, so the whole document may turn into null or a number.
    for (size_t count = 1 + Below(3); count > 0; --count) {
      std::vector<Value*> all;
      Gather(root, all);
      *OneOf(all) = ReadJsonValue(OneOf(values));
    }
    return WriteJson(root);
  }

  std::string Damage(std::string bytes) {
    for (size_t count = 1 + Below(4); count > 0; --count) DamageOnce(bytes);
    return bytes;
  }

 private:
  // Parents come before what they contain. The pointers hold only until the tree is changed.
  static void Gather(Value& value, std::vector<Value*>& all) {
    all.push_back(&value);
    if (value.List())
      for (const Value& entry : *value.List()) Gather(const_cast<Value&>(entry), all);
    if (value.Map())
      for (auto& [key, entry] : *value.Map()) Gather(entry, all);
  }

  void DamageOnce(std::string& bytes) {
    static const std::string pieces[] = {"-1",
                                         "0",
                                         "1e999",
                                         "99999999999",
                                         "null",
                                         "\"\"",
                                         "{}",
                                         "[]",
                                         "[[",
                                         "}",
                                         ",",
                                         "\xff",
                                         std::string(9, '\0'),
                                         std::string(8, '\xff'),
                                         std::string(20000, '[')};
    // Both stay inside the bytes: with 10 bytes and at = 7, length is 0 to 2, and it never exceeds
    // 39. For an empty string both are 0, and every case below has to cope with that.
    const size_t at = Below(bytes.size()), length = Below(std::min<size_t>(bytes.size() - at, 40));
    switch (Below(7)) {
      case 0:
        bytes.resize(at);
        break;
      case 1:
        bytes.erase(at, length);
        break;
      case 2:
        // The piece is copied out before the insertion moves anything, and substr shortens it
        // where the bytes end.
        bytes.insert(at, bytes.substr(Below(bytes.size()), length));
        break;
      case 3:
        bytes.insert(at, OneOf(pieces));
        break;
      case 4:
        ReplaceWord(bytes, at, OneOf(pieces));
        break;
      // Takes both 5 and 6, so two draws in seven flip a single bit. The shift binds tighter than
      // the ^.
      default:
        if (!bytes.empty()) bytes[at] = char(bytes[at] ^ 1 << Below(8));
    }
  }

  /// A number, a name or the like, so that documents stay well-formed.
  static void ReplaceWord(std::string& bytes, size_t at, const std::string& piece) {
    // Without the cast a byte above 127 could reach isalnum as a negative number, which is
    // undefined.
    const auto isInWord = [&](size_t i) {
      return i < bytes.size() && (std::isalnum(uint8_t(bytes[i])) || bytes[i] == '.');
    };
    // Widens in both directions from the given place: anywhere within 1.5 the whole number is
    // replaced, not just one digit. Where no word touches the place, the range is empty and the
    // piece is inserted.
    size_t end = at;
    while (isInWord(end)) ++end;
    while (at > 0 && isInWord(at - 1)) --at;
    bytes.replace(at, end - at, piece);
  }

  std::mt19937 m_random;
};

/// The game's files of one kind, but the largest ones, which would take most of the time.
std::vector<std::string> FilesOf(const Type& type) {
  std::vector<std::string> paths;
  const std::filesystem::path resources = Assets::ResourceFolder();
  for (const char* top : {"art", "data"})
    for (const auto& file : std::filesystem::recursive_directory_iterator(resources / top)) {
      const std::string path = file.path().lexically_relative(resources);
      // Kinds are compared by address, so the caller must pass the very object that KindOf points
      // to.
      if (file.is_regular_file() && file.file_size() < 100000 && Assets::KindOf(path) == &type)
        paths.push_back(path);
    }
  // Folders are listed in no particular order. Sorting makes the same seed pick the same file.
  std::sort(paths.begin(), paths.end());
  return paths;
}

/// Plays every state on an object that has all the parts which it moves.
void Animate(const std::shared_ptr<AnimatorController>& controller) {
  SceneObject& animated = SceneObject::Create("animated");
  animated.AddComponent<Image>();
  for (const auto& channel : controller->channels) {
    SceneObject* part = &animated;
    // Walks a path such as Body/Arm name by name and creates each missing part below the one
    // before. A name that Find does not return even after that leaves the part where it is, so it
    // never becomes null.
    for (const std::string name : std::filesystem::path(channel.path)) {
      if (!part->Find(name)) SceneObject::Create(name, part).AddComponent<Image>();
      part = part->Find(name) ? part->Find(name) : part;
    }
  }
  const Ref<Animator> animator = animated.AddComponent<Animator>();
  animator->SetController(controller);
  for (size_t layer = 0; layer < controller->layers.size(); ++layer)
    for (const auto& state : controller->layers[layer].states) {
      // The reference is tested again for every state, because the world has run since the last
      // one.
      if (animator) animator->Play(state.name, int(layer));
      for (const double seconds : {0.1, 5.0}) World::Step(seconds);
    }
}

/// An asset that was made can be used.
void Use(const std::shared_ptr<Asset>& asset) {
  EXPECT_FALSE(asset->name.empty());
  if (const auto sound = std::dynamic_pointer_cast<Sound>(asset)) {
    auto& source = SceneObject::Create("source").AddComponent<AudioSource>();
    source.clip = sound;
    source.Play();
  }
  if (const auto sprite = std::dynamic_pointer_cast<Sprite>(asset))
    SceneObject::Create("picture").AddComponent<Image>().SetSprite(sprite);
  if (const auto font = std::dynamic_pointer_cast<Font>(asset))
    TextLayout("Stone <b>石</b>", {font}).Break(50);
  if (const auto controller = std::dynamic_pointer_cast<AnimatorController>(asset)) Animate(controller);
  // The results are dropped. The start, a point within and the end only have to be computed
  // without failing.
  if (const auto clip = std::dynamic_pointer_cast<AnimationClip>(asset))
    for (const auto& track : clip->tracks)
      for (const float part : {0.f, 0.3f, 1.f}) track.At(part * clip->length);
  if (const auto made = std::dynamic_pointer_cast<TemplateAsset>(asset)) SceneObject::Copy(*made->object);
  for (int frame = 0; frame < 3; ++frame) World::Step(0.1);
  // Takes damaged sizes, sprites and texts through the mesh building as well.
  for (const Drawing::Item& item : Drawing::Items()) item.graphic->GetMesh();
  World::Clear();
}

class DamagedFile : public testing::TestWithParam<const char*> {};

}  // namespace

TEST_P(DamagedFile, MakesAWholeAssetOrNone) {
  const auto paths = FilesOf(*Type::Find(GetParam()));
  ASSERT_FALSE(paths.empty());
  ExpectError("");
  for (int round = 0, rounds = Rounds(150); round < rounds; ++round) {
    Vandal vandal(round);
    const std::string path = vandal.OneOf(paths);
    const std::string whole = *Files::Read(Assets::ResourceFolder() + '/' + path);
    // Odd rounds change values in JSON files. Even rounds, and all rounds on other files, damage
    // raw bytes, since Falsify has to parse what it gets.
    const bool staysReadable = round % 2 && path.ends_with(".json");
    const std::string bytes = staysReadable ? vandal.Falsify(whole) : vandal.Damage(whole);
    SCOPED_TRACE(path + " in round " + std::to_string(round));

    ForgetLogged();
    // The path is that of the real file, but the bytes come from the callback.
    const auto asset = Assets::Make({path, "Damaged", [&] { return bytes; }});
    if (asset)
      Use(asset);
    else
      EXPECT_EQ(CountLogged("error: ") - CountLogged(": There is no "), 1);  // wrong names may come before it
  }
}
INSTANTIATE_TEST_SUITE_P(BadInput, DamagedFile,
                         testing::Values("TemplateAsset", "Sprite", "Sound", "Font", "AnimatorController",
                                         "AnimationClip"),
                         [](const auto& info) { return std::string(info.param); });

TEST(BadInput, MakesJsonErrors) {
  const auto paths = FilesOf(TypeOf<TextAsset>());
  for (int round = 0, rounds = Rounds(1000); round < rounds; ++round) {
    Vandal vandal(round);
    const std::string text =
        vandal.Damage(*Files::Read(Assets::ResourceFolder() + '/' + vandal.OneOf(paths)));
    // The first reading may throw JsonError and nothing else. The second one stands inside
    // EXPECT_NO_THROW, so that a JsonError from it fails the test instead of ending in the catch
    // below.
    try {
      const Value value = ReadJsonValue(text);
      EXPECT_NO_THROW(ReadJsonValue(WriteJson(value))) << "in round " << round;
    } catch (const JsonError&) {
    }
  }
}

TEST(BadInput, MakesNoPackOrAHarmlessOne) {
  const TempFolder folder;
  std::vector<std::pair<std::string, std::string>> files;
  // Contents are cut to 300 bytes, which leaves headers and names a larger share of the archive,
  // so damage strikes them more often.
  for (const char* kind : {"TextAsset", "TemplateAsset", "Sound"})
    for (const std::string& path : FilesOf(*Type::Find(kind)))
      if (files.size() % 10 != 9)
        files.emplace_back(path, Files::Read(Assets::ResourceFolder() + '/' + path)->substr(0, 300));
  const std::string sound = WriteZip(files);

  ExpectError("");
  for (int round = 0, rounds = Rounds(300); round < rounds; ++round) {
    SCOPED_TRACE(round);
    ForgetLogged();
    // Damage works on a copy, so each round starts from the undamaged archive.
    const auto pack = ContentPack::Open(folder.Write("pack", Vandal(round).Damage(sound)));
    if (!pack) {
      EXPECT_EQ(CountLogged("error: "), 1);
      continue;
    }
    // The results are not checked, as many contents were cut short anyway. Loading only has to
    // come back.
    for (const std::string& path : pack->AssetPaths())
      pack->Load(std::filesystem::path(path).stem().native());
  }
}

TEST(BadInput, APictureOfManyScansIsRefused) {
  std::string scans = "\xff\xd8";  // a JPEG file begins
  // Each pair of bytes is the marker that starts a scan. The whole input is only 2,002 bytes long,
  // but a decoder may have to go over the picture once for every scan.
  for (int i = 0; i < 1000; ++i) scans += "\xff\xda";
  ExpectError("too many scans");
  EXPECT_FALSE(Sprite::FromPicture(scans, "Endless"));
}

TEST(CutOffPicture, IsRefusedWhereverItEnds) {
  const std::string whole = *Files::Read(Assets::ResourceFolder() + "/art/kit/Square.png");
  ExpectError("Cannot read the picture");
  // A PNG file ends with the chunk IEND, whose last four bytes are its checksum. The longest piece
  // tried ends just before the D of that name; cuts within the checksum itself are left out.
  const size_t lastChecksum = whole.size() - 4;
  for (size_t size = 0; size < lastChecksum; ++size)
    EXPECT_FALSE(Sprite::FromPicture(whole.substr(0, size), "Cut")) << size;
}
