/*
 * Loads the table of the update window's texts and looks them up by key, filling in a parameter
 * where one is given. Init must run before the lookups; without it, or after UnInit, each text is
 * its own key.
 */
#include "towerdefence/game/update/UpdateLanguage.h"

#include "assets/bundles/InternalAssets.h"
#include "engine/io/Files.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "towerdefence/game/update/MonoTool.h"
#include "towerdefence/tables/DataManager.h"

namespace TD {

void UpdateLanguage::Init() {
    constexpr size_t headingLines = 4;
    std::optional<std::string> text = Files::Read(MonoTool::GetPersistentPath() + "t_updateLanguage.csv.bytes");
    if (!text) text = InternalAssets::Load<BytesAsset>("config/t_updateLanguage")->Bytes;
    const std::vector<std::string_view> lines = Lines(*text);
    // Rows with fewer than three columns are skipped. Of two rows with the same key the first
    // stays, as emplace doesn't overwrite.
    for (size_t i = headingLines; i < lines.size(); ++i)
        if (const DataManager::Row row = DataManager::GetStrings(lines[i]); row.size() >= 3)
            mTexts.emplace(row[0], LanCol{row[1], row[2]});
}

std::string UpdateLanguage::get_text(const std::string& id, int32_t ver, const std::string& param) const {
    const auto row = mTexts.find(id);
    std::string text = id;
    if (row != mTexts.end()) text = ver == 0 ? row->second.Ch : row->second.En;
    // Without a parameter the text isn't formatted, so a "{0}" in it stays visible.
    return param.empty() ? text : Format(text, param);
}

}  // namespace TD
