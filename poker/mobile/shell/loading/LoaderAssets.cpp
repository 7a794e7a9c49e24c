#include "poker/mobile/shell/loading/LoaderAssets.h"

#include <stdexcept>

#include "core/loader/MultiLoader.h"
#include "core/utils/Console.h"
#include "poker/mobile/isLumzo.h"

namespace poker {

std::vector<std::string> LoaderAssets::bitmaps() {
  std::vector<std::string> names = {name_progress_back,
                                    name_progress_back_left,
                                    name_progress_fill,
                                    name_progress_fill_left,
                                    name_input_lt,
                                    name_input_lm,
                                    name_input_lb,
                                    name_input_ct,
                                    name_input_cm,
                                    name_input_cb,
                                    name_blueBtn_up_lt,
                                    name_blueBtn_up_ct,
                                    name_blueBtn_down_lt,
                                    name_blueBtn_down_ct,
                                    name_blueBtn_disabled_lt,
                                    name_blueBtn_disabled_ct,
                                    name_appstore_up,
                                    name_playmarket_up,
                                    name_guest_icon,
                                    name_guest_button_ct,
                                    name_guest_button_lt,
                                    name_guest_button_selected_ct,
                                    name_guest_button_selected_lt,
                                    name_panel_bg,
                                    name_panel_line,
                                    name_panel_line_glow,
                                    name_done,
                                    name_holder,
                                    name_picture_dbChips_total,
                                    name_picture_dbChips_type1,
                                    name_picture_dbChips_type2,
                                    name_picture_dbChips_type3,
                                    name_top_panel,
                                    name_font};
  if (isLumzo) {
    names.insert(names.end(), {name_collect_button_ct, name_collect_button_lt, name_collect_button_icon});
  }
  return names;
}

LoaderAssets::LoaderAssets(const core::MultiLoader& loaded, const std::vector<std::string>& providers) {
  for (const std::string& name : bitmaps()) take(loaded, name);
  for (const std::string& provider : providers) {
    take(loaded, getProviderName(provider));
    take(loaded, getProviderSelectedName(provider));
  }
  if (const auto entry = loaded.getEntry(name_font_xml)) {
    fontDescriptor_ = rt::Xml::parse(entry->loader->data().toText());
  }
}

void LoaderAssets::take(const core::MultiLoader& loaded, const std::string& name) {
  const auto entry = loaded.getEntry(name);
  if (auto* picture = entry ? entry->loader->data().as<rt::Bitmap>() : nullptr) {
    pictures_[name] = picture;
  } else {
    core::log("LoaderAssets::Error - not found: " + name);
  }
}

const rt::Ref<rt::Bitmap>& LoaderAssets::getBitmapData(const std::string& name) const {
  const auto picture = pictures_.find(name);
  if (picture == pictures_.end()) throw std::runtime_error("LoaderAssets can't find bitmapData " + name);
  return picture->second;
}

rt::Ref<rt::Image> LoaderAssets::getBitmap(const std::string& name) const {
  return rt::make<rt::Image>(getBitmapData(name), true);
}

}  // namespace poker
