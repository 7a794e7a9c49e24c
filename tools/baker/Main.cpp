// Makes what the client loads out of the readable sources in assets/.
#include <iostream>
#include <stdexcept>

#include "tools/baker/Atlas.h"
#include "tools/baker/DigitFont.h"
#include "tools/baker/Fonts.h"
#include "tools/baker/Paint.h"
#include "tools/baker/Registry.h"
#include "tools/baker/Sounds.h"

int main(int count, char** arguments) {
  try {
    std::string command = count > 1 ? arguments[1] : "";
    if (command == "art" && count == 5) {
      baker::bakeAtlases(baker::readManifest(arguments[2]), std::stod(arguments[3]), arguments[4]);
    } else if (command == "pictures" && count == 5) {
      baker::bakePictures(baker::readManifest(arguments[2]), std::stod(arguments[3]), arguments[4]);
    } else if (command == "digits" && count == 4) {
      std::string file = arguments[3];
      baker::bakeDigitFont(std::stod(arguments[2]), file + ".png", file + ".fnt");
    } else if (command == "registry" && count == 4) {
      baker::writeRegistry(baker::readManifest(arguments[2]), arguments[3]);
    } else if (command == "sounds" && count == 4) {
      baker::bakeSounds(arguments[2], arguments[3]);
    } else if (command == "fonts" && count == 3) {
      std::filesystem::path folder = arguments[2];
      for (const char* name : {"zlt_helvetica.ttf", "HelveticaNeueCyr-Roman.ttf"}) {
        baker::fonts::copyFace("Liberation Sans", false, folder / name);
      }
      for (const char* name : {"zlt_helvetica_b.ttf", "HelveticaNeueCyr-Bold.ttf"}) {
        baker::fonts::copyFace("Liberation Sans", true, folder / name);
      }
      baker::fonts::copyFace("Noto Kufi Arabic", false, folder / "NotoKufiArabic-Regular.ttf");
      baker::fonts::copyFace("Noto Kufi Arabic", true, folder / "NotoKufiArabic-Bold.ttf");
    } else {
      std::cerr << "baker art MANIFEST DENSITY FOLDER\n"
                   "baker pictures MANIFEST DENSITY FOLDER\n"
                   "baker digits DENSITY FILE\n"
                   "baker registry MANIFEST FILE\n"
                   "baker sounds SCORE FOLDER\n"
                   "baker fonts FOLDER\n";
      return 2;
    }
  } catch (const std::exception& error) {
    std::cerr << "baker: " << error.what() << "\n";
    return 1;
  }
}
