#include "foundation/utils/preferences/AccountFile.h"

#include "engine/core/Slot.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"

MiniConfigFile& AccountFile::File() {
    struct Opened {  // as a Slot creates its value without arguments
        MiniConfigFile file{"account_prefs"};
    };
    static Slot<Opened> account;
    return account->file;
}

std::string AccountFile::StoredText(const std::string& key, const std::string& otherwise) {
    return File().GetBoolForKey(isInFile, false) ? File().GetStringForKey(key, otherwise)
                                                 : UserDefaultSecured::GetStringForKey(key, otherwise);
}

int32_t AccountFile::StoredNumber(const std::string& key, int32_t otherwise) {
    return File().GetBoolForKey(isInFile, false) ? File().GetIntForKey(key, otherwise)
                                                 : UserDefaultSecured::GetIntForKey(key, otherwise);
}
