#include "poker/data/user/LevelCollectionData.h"

#include <algorithm>
#include <array>
#include <numeric>

#include "core/errors/quarnzelto/Errors.h"

namespace poker {
namespace {

// What each level takes beyond the one before it.
constexpr std::array<int32_t, 217> INCREMENTS = {
    0,        10,       11,       12,        13,        14,        15,        16,       18,       20,       22,
    24,       26,       28,       30,        33,        36,        39,        42,       45,       48,       52,
    56,       60,       65,       70,        75,        80,        86,        94,       106,      114,      123,
    133,      143,      154,      166,       180,       194,       209,       226,      243,      263,      283,
    306,      330,      356,      384,       414,       447,       483,       521,      562,      606,      654,
    706,      761,      821,      886,       956,       1032,      1113,      1201,     1296,     1399,     1509,
    1628,     1757,     1895,     2045,      2207,      2381,      2569,      2772,     2991,     3227,     3482,
    3757,     4053,     4373,     4719,      5091,      5494,      5927,      6396,     6901,     7446,     8034,
    8668,     9352,     10091,    10888,     11748,     12676,     13677,     14757,    15922,    17179,    18536,
    20000,    21580,    23284,    25123,     27107,     29248,     31558,     34051,    36741,    39643,    42774,
    46153,    49799,    53733,    57977,     62557,     67499,     72831,     78584,    84792,    91490,    98717,
    106515,   114929,   124008,   133804,    144374,    155779,    168085,    181363,   195690,   211149,   227829,
    245827,   265247,   286201,   308810,    333205,    359528,    387930,    418576,   451643,   487322,   525820,
    567359,   612180,   660542,   712724,    769029,    829782,    895334,    966065,   1042384,  1124732,  1213585,
    1309458,  1412905,  1524524,  1644961,   1774912,   1915130,   2066425,   2229672,  2405816,  2595875,  2800949,
    3022223,  3260978,  3518595,  3796564,   4096492,   4420114,   4769303,   5146077,  5552617,  5991273,  6464583,
    6975285,  7526332,  8120912,  8762464,   9454698,   10201619,  11007546,  11877142, 12815436, 13827855, 14920255,
    16098955, 17370772, 18743062, 20223763,  21821440,  23545333,  25405414,  27412441, 29578023, 31914686, 34435946,
    37156385, 40091739, 43258986, 46676445,  50363884,  54342630,  58635697,  63267917, 68266082, 73659102, 79478171,
    85756946, 92531744, 99841751, 107729249, 116239859, 125422807, 135331208, 146022373};

// Where each level begins.
constexpr auto THRESHOLDS = [] {
  auto sums = INCREMENTS;
  std::partial_sum(INCREMENTS.begin(), INCREMENTS.end(), sums.begin());
  return sums;
}();
constexpr auto LAST = static_cast<int32_t>(THRESHOLDS.size());

}  // namespace

rt::Ref<LevelData> LevelCollectionData::getLevelByExpirience(double experience) {
  return getLevel(static_cast<int32_t>(std::ranges::upper_bound(THRESHOLDS, experience) - THRESHOLDS.begin()));
}

rt::Ref<LevelData> LevelCollectionData::getLevel(int32_t level) {
  level = std::clamp(level, 1, LAST);
  if (LevelData* known = find(level)) return known;
  auto from = static_cast<size_t>(level) - 1;
  auto made = rt::make<LevelData>(level, THRESHOLDS[from], THRESHOLDS[std::min(from + 1, THRESHOLDS.size() - 1)]);
  addChild(made);
  return made;
}

LevelData* LevelCollectionData::find(int32_t level) const {
  for (const auto& child : children()) {
    auto* one = static_cast<LevelData*>(child.get());
    if (one->level() == level) return one;
  }
  return nullptr;
}

void LevelCollectionData::addChild_before(DataValueObject& child) {
  int32_t level = static_cast<LevelData&>(child).level();
  if (find(level)) {
    throw core::quarnzelto::DuplicateKeyError("Level " + std::to_string(level) + " already exists.");
  }
  UniverseAssetDataContainer::addChild_before(child);
}

}  // namespace poker
