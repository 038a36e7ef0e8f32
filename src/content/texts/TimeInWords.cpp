#include "content/texts/TimeInWords.h"

#include "content/texts/LocalizationManager.h"
#include "foundation/text/StringUtil.h"

std::string TimeInWords(int64_t seconds) {
  const std::string time = LocalizationManager::instance().FormatTime(
      seconds, /*numSignificantUnits=*/1, /*showDays=*/true, /*abbreviateUnits=*/false, /*roundUp=*/true);
  return Quorvane::StringUtil::ReplaceAll(time, " ", "\u00a0");  // no line ends between the two
}
