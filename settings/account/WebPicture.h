#pragma once

#include <string>

#include "ui/core/UIObject.h"

class AdvancedImage;

// Shows a picture from the web, once it has come and while the row is still bound. Without one the icon stays.
void ShowWebPicture(UIContainer& row, const Ref<AdvancedImage>& icon, const std::string& url);
