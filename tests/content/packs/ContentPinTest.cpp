/*
 * Checks that a pin is a plain name ending in a UTC time, with white space around it ignored, and
 * that other texts give none.
 */
#include "content/packs/ContentPin.h"
#include "stage/Expect.h"

TEST(ContentPin, EndsInItsTime) {
  for (const char* text : {"v1.2-b_x_20180301T120000Z", " v1.2-b_x_20180301T120000Z\r\n"}) {
    const auto pin = ContentPin::Parse(text);
    ASSERT_TRUE(pin) << text;
    EXPECT_EQ(pin->name, "v1.2-b_x_20180301T120000Z");
    EXPECT_EQ(pin->timestamp, 1519905600);
  }
}

TEST(ContentPin, AnythingElseIsNone) {
  // February 30 and hour 25 have the right shape but do not exist. The explicit length of 20 keeps
  // what follows the zero byte in the string.
  const std::string cases[] = {
      "",
      "\n",
      "spring",
      "spring_",
      "spring_20180301",
      "spring_20180301T120000",
      "spring_20180301t120000Z",
      "spring_20180230T120000Z",
      "spring_20180301T250000Z",
      "spring_2018-3-1T120000Z",
      "spring_20180301T120000Z_more",
      "../../other_20180301T120000Z",
      "a?b=_20180301T120000Z",
      "a\r\nHost: evil_20180301T120000Z",
      std::string("a\0b_20180301T120000Z", 20),
      std::string(300, 'a') + "_20180301T120000Z",
      "<html>Not found</html>",
  };
  for (const std::string& text : cases) EXPECT_FALSE(ContentPin::Parse(text)) << text;
}
