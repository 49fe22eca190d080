#pragma once
// One decoration, and what a player has of it. Records are shared and live; each login makes new ones.

#include "config/general/PlayerTables.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"

class ItemInfo;

class PersonalDecoInfo : public ISFSModel {
public:
    explicit PersonalDecoInfo(Ptr<const IndividuationConfigLine> config);

    const Ptr<const IndividuationConfigLine> Config;
    int32_t Id = 0;
    int32_t CId = 0;  // the row in whose look it is drawn: its own, or that of a colour variant
    EnumPersonalCategory Type = EnumPersonalCategory::None;
    ReactiveProperty<bool> Have, Active;   // he owns it; he wears it
    ReactiveProperty<int32_t> Level, Exp;  // of a city skin; the experience is that within the level
    int64_t DueTimeSeconds = 0;

    void ParseFrom(const SFSObject& data) override;
    bool IsForever() const;
    void RunOut();  // he has it no longer
    std::string DisplayPicName() const;
    std::string DisplayCcbName() const;
    static std::string GetBadgeEffectNameFromConfigId(const IndividuationConfigLine& config);
    std::string DisplayName() const;
    std::string ToString() const;

    // ---- its row's lists ----
    using Pairs = std::vector<std::pair<int32_t, int32_t>>;
    Pairs Effects() const;      // while it is worn: effect and value at level 1
    Pairs NeededItems() const;  // to combine it: item and count
    struct ColorSkin {
        int32_t Id, NeedLevel;
    };
    std::optional<ColorSkin> GetColorSkin() const;
    int32_t ShownLevel() const { return std::max(Level.Value(), 1); }
    float EffectValueAt(int32_t level, int32_t baseValue) const;
};

// An item that may be fed to a skin or recycled, and how many of it are chosen.
struct IndividuationLevelUpNodeMaterialModel : Counted {
    explicit IndividuationLevelUpNodeMaterialModel(Ref<::ItemInfo> item, int32_t worth = 0);

    const Ref<::ItemInfo> ItemInfo;
    const int32_t Worth;  // of one: experience, or what recycling brings
    int32_t SelectCount = 0;
};
using DecoMaterials = RefList<IndividuationLevelUpNodeMaterialModel>;

void AddIfInBag(DecoMaterials& materials, int32_t itemId, int32_t worth);
DecoMaterials ChosenOf(DecoMaterials materials);

// The result of feeding a skin with some of one material, together with what is chosen of the others.
struct DecoLevelUpPreview {
    DecoLevelUpPreview(const PersonalDecoInfo& skin, const DecoMaterials& materials,
                       const IndividuationLevelUpNodeMaterialModel& current, int32_t count);

    int32_t AllowedCount = 0;
    int32_t AddLevel = 0;  // at least 1, even if the materials don't reach the next level
    int64_t Gain = 0;      // of the count that was asked for, even if less is allowed
    float Progress = 0;    // within the level that is reached
};
