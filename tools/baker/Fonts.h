#pragma once

#include <cairo.h>

#include <string>

// Outlines and pictures from the fonts that the system has. Each thread has fonts of its own.
namespace baker::fonts {

// Adds a pictogram to the path, its grid scaled to a square of side 1. Throws for an unknown name.
void iconPath(cairo_t* cr, const std::string& name);

// Adds a text to the path, its capitals 1 high, standing on the origin.
void textPath(cairo_t* cr, const std::string& text, const std::string& font);
double textWidth(const std::string& text, const std::string& font);

// The picture of one emoji, borrowed until the thread ends.
cairo_surface_t* emoji(const std::string& text);

}  // namespace baker::fonts
