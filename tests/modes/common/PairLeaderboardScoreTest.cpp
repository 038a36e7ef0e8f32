/*
 * Checks that a progress and a score survive being packed into one integer for a leaderboard.
 * Values beyond the bounds are cut to the maximum with a warning each, so that the sum still fits
 * into 32 bits.
 */
#include "modes/common/leaderboards/PairLeaderboardScore.h"
#include "stage/Expect.h"

namespace {

struct AnyPairScore : PairLeaderboardScore {
  explicit AnyPairScore(Packing packing) : PairLeaderboardScore(packing) {}
};

}  // namespace

TEST(PairLeaderboardScore, PacksWithinItsBoundsAndBack) {
  // The first packs 3 and 4567 as 3 * 10,000,000 + 4567. The second stores tens: 36 and 12,345
  // become 36 * 1,000,000 + 1234, and the score comes back as 12,340. 2146 is the highest progress
  // that fits with any score.
  const PairLeaderboardScore::Packing exact{"Level", 199}, inTens{"Progress", 2146, 1'000'000, 10};
  const struct {
    PairLeaderboardScore::Packing packing;
    int progress, score, packed, progressBack, scoreBack, warnings;
  } cases[] = {
      {exact, 3, 4567, 30'004'567, 3, 4567, 0},
      {exact, 199, 9'999'999, 1'999'999'999, 199, 9'999'999, 0},
      {exact, 250, 12'345'678, 1'999'999'999, 199, 9'999'999, 2},
      {exact, 0, 0, 0, 0, 0, 0},
      {inTens, 36, 12'345, 36'001'234, 36, 12'340, 0},
      {inTens, 1, 9'999'999, 1'999'999, 1, 9'999'990, 0},
      {inTens, 3000, 10'000'000, 2'146'999'999, 2146, 9'999'990, 2},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.packed);
    ForgetLogged();
    // Two objects, so that the second knows nothing but the packed value.
    AnyPairScore posted(c.packing), read(c.packing);
    posted.SetDecryptedValues(c.progress, c.score);
    posted.Encrypt();
    read.encryptedValue = posted.encryptedValue;
    read.Decrypt();

    EXPECT_EQ(posted.encryptedValue, c.packed);
    EXPECT_EQ(read.GetDecryptedProgressValue(), c.progressBack);
    EXPECT_EQ(read.GetDecryptedScoreValue(), c.scoreBack);
    EXPECT_EQ(CountLogged("value exceeded max value; using max value"), c.warnings);
  }
}
