#include "settings/UserPreferences.h"

// Nobody can change them yet: every kind of reminder comes.
bool GetPreferValue(EnumUserPreference type) { return type != EnumUserPreference::CloseAll; }
