#include "benchmarks/Bench.h"
#include "core/l10n/Locale.h"
#include "core/l10n/TextUtil.h"

using namespace core;

FIGURES(texts) {
  L10N::defaultDictionary = "game";
  L10N::dicts["game"] = rt::map({{"plain", "Choose a table and take your seat"},
                                 {"filled", "[_1] raises to [_2]"},
                                 {"counted", "You have [quant, _1, chip, chips] left"}});

  std::string text;
  bench::rate("texts.plain", "texts/s", 1, [&text] { text = getLocale("plain"); });
  uint64_t before = bench::allocations();
  for (int i = 0; i < 1000; ++i) text = getLocale("plain");
  bench::figure("texts.plain.allocations", static_cast<double>(bench::allocations() - before) / 1000, "a text");

  bench::rate("texts.filled", "texts/s", 1, [&text] { text = getLocale("filled", "Ann", 1500); });
  bench::rate("texts.counted", "texts/s", 1, [&text] { text = getLocale("counted", 5); });
  bench::rate("texts.amount", "texts/s", 1, [&text] { text = TextUtil::currencyFormat(1234567); });
  static const ExponentFormatter formatter;
  bench::rate("texts.shortened", "texts/s", 1, [&text] { text = TextUtil::exponentFormat(1234567, formatter); });

  L10N::dicts.clear();
  Locale::forget();
}
