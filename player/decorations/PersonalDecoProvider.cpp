#include "player/decorations/PersonalDecoProvider.h"

#include "engine/core/Sort.h"
#include "engine/math/Round.h"
#include "net/SFSObject.h"

namespace {

// What a category looks like without a decoration, from its first category on. Without a badge the first one is told.
constexpr int32_t defaults[] = {9999, 2000, 3000, 4000, 0, 6000, 7000, 8000, 9000};

}  // namespace

// The server names the last moment that it can write.
bool PersonalDecoInfo::IsForever() const {
    constexpr int64_t never = std::numeric_limits<int64_t>::max() / 1000;
    return std::abs(DueTimeSeconds - never) < 5;
}

void PersonalDecoProvider::ParseInitData(const SFSObject& data) {
    constexpr int32_t noBadge = 5000;
    infos.clear();
    for (const IndividuationConfigLine& line : IndividuationConfig::DataList())
        if (line.Id != noBadge) infos.push_back({&line});
    SortBy(infos, [](const auto& a, const auto& b) { return a.Config->Order < b.Config->Order; });
    for (const SFSValue& each : data.GetSFSArray("all_borders")) {
        if (each.Type() != SFSType::Object) continue;
        const SFSObject border = each.As<SFSObject>();
        const int32_t id = border.EnsureGetUtfStringAsInt("id", 0);
        for (PersonalDecoInfo& info : infos)
            if (info.Config->Id == id && static_cast<int32_t>(info.Config->Type) == border.EnsureGetInt("type")) {
                border.Take("dress", info.Active);
                info.Have = true;
                info.DueTimeSeconds = Truncate64(border.EnsureGetDouble("due") / 1000);
            }
    }
}

Ptr<const PersonalDecoInfo> PersonalDecoProvider::GetDefaultInfo(EnumPersonalCategory category) const {
    const auto index = static_cast<size_t>(category);
    const int32_t plain = index < std::size(defaults) ? defaults[index] : -1;
    Ptr<const PersonalDecoInfo> found;
    for (const PersonalDecoInfo& info : infos) {
        if (info.Config->Type != category || info.Config->Color_Skin > 0) continue;
        if (info.Active) return &info;
        if (!found.WasSet() && (plain == 0 || info.Config->Id == plain)) found = &info;
    }
    return found;
}

int32_t PersonalDecoProvider::GetSkinCount(bool includeDefault) const {
    const int32_t plain = defaults[static_cast<size_t>(EnumPersonalCategory::HQSkin)];
    return static_cast<int32_t>(std::count_if(infos.begin(), infos.end(), [&](const PersonalDecoInfo& info) {
        return info.Config->Type == EnumPersonalCategory::HQSkin && info.Have && info.IsForever() &&
               (includeDefault || info.Config->Id != plain);
    }));
}

std::vector<Ptr<const PersonalDecoInfo>> PersonalDecoProvider::GetPersonalDecoList(EnumPersonalCategory category,
                                                                                   bool onlyUsable) const {
    std::vector<Ptr<const PersonalDecoInfo>> list;
    for (const PersonalDecoInfo& info : infos)
        if (info.Config->Type == category && (info.Have || !onlyUsable)) list.push_back(&info);
    return list;
}
