#pragma once
// What the source of nearly every view needs: texts, the usual controls, lists, alerts and the window manager. No
// header includes it.

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "engine/ui/text/InputField.h"
#include "ui/controls/CountdownLabel.h"
#include "ui/controls/IconNumberButton.h"
#include "ui/controls/PrefabContent.h"
#include "ui/controls/UIHotImage.h"
#include "ui/core/UIManager.h"
#include "ui/lists/Rows.h"
#include "ui/richtext/UIRichText.h"
#include "ui/style/StyledButton.h"
#include "ui/style/StyledToggleButton.h"
