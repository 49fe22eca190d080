#pragma once
// The texts of the update window, in Chinese and English. A downloaded table replaces the one that ships.

#include <map>
#include <string>

namespace TD {

class UpdateLanguage {
public:
    void Init();
    void UnInit() { mTexts.clear(); }
    // Version 0 is Chinese. A text that the table lacks is its key.
    std::string get_text(const std::string& id, int32_t ver, const std::string& param = "") const;

private:
    struct LanCol {
        std::string Ch, En;
    };
    std::map<std::string, LanCol> mTexts;
};

}  // namespace TD
