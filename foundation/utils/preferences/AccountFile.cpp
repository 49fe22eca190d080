/*
 * Opens the account file on first use and answers reads from it or from the older preferences. The
 * flag isInFile decides between the two for the whole file, not key by key.
 */
#include "foundation/utils/preferences/AccountFile.h"

#include "engine/core/Slot.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"

namespace {
constexpr const char *name = "account_prefs", *everyClientsKey = "3f9d07b2e6a14c58";
}

MiniConfigFile& AccountFile::File() {
    struct Opened {
        Opened() {
            if (file.GetBoolForKey(isInFile, false)) return;
            const MiniConfigFile ofThisDevice(name);  // some versions wrote it with the device's own key
            // With the wrong key the flag's name doesn't decode, so finding it shows that the
            // device's key fits.
            if (!ofThisDevice.GetBoolForKey(isInFile, false)) return;
            file.TakeFrom(ofThisDevice);
            // Writes the same file again, now under the shared key.
            file.Flush();
        }
        MiniConfigFile file{name, everyClientsKey};
    };
    static Slot<Opened> account;
    return account->file;
}

std::string AccountFile::StoredText(const std::string& key, const std::string& otherwise) {
    // Once the flag is set, a key missing from the file gives otherwise, without a look at the
    // preferences.
    return File().GetBoolForKey(isInFile, false) ? File().GetStringForKey(key, otherwise)
                                                 : UserDefaultSecured::GetStringForKey(key, otherwise);
}

int32_t AccountFile::StoredNumber(const std::string& key, int32_t otherwise) {
    return File().GetBoolForKey(isInFile, false) ? File().GetIntForKey(key, otherwise)
                                                 : UserDefaultSecured::GetIntForKey(key, otherwise);
}
