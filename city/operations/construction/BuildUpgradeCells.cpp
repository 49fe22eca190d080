/*
 * Turns config rows and level values into the texts and pictures of two kinds of cells. For
 * effects, BuildUpgradeEffect::Of formats a current value and its gain, which the cell only copies
 * into labels. For unlocks, setType asks UnlockedBy, which picks a lookup by building type, since
 * a key can mean a building, an item, research or troops depending on the building. A lookup whose
 * config row is missing returns an empty Unlocked, and the cell then shows no picture and ignores
 * taps.
 */
#include "city/operations/construction/BuildUpgradeCells.h"

#include "app/specs/ResourceSpec.h"
#include "app/specs/SmallSpecs.h"
#include "city/buildings/BuildingModel.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/effects/BuildEffectProvider.h"
#include "city/items/ItemModel.h"
#include "city/research/ScienceRootCfg.h"
#include "config/combat/ArmsTables.h"
#include "config/general/BuildingViewTables.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"
#include "ui/alerts/TipDialogs.h"
#include "ui/items/ItemPresenter.h"

namespace {

// An empty Picture or Ground hides that image, and an empty Title makes the cell ignore taps.
struct Unlocked {
    std::string Title, Description;
    std::string Picture, Ground;
    Ref<ItemInfo> Item;  // its card replaces the picture
};

Unlocked UnlockedItem(int32_t id) {
    const auto item = Make<ItemInfo>(id);
    return {.Title = item->Name(), .Description = item->Desc(), .Item = item};
}

Unlocked UnlockedByMain(int32_t level, int32_t key) {
    // From ExpandBaseLv on, the key is an item's id; below it, a building's. The item's own
    // description gives way to a sentence about making it.
    if (level >= BuildingConstDefines::ExpandBaseLv) {
        Unlocked product = UnlockedItem(key);
        product.Description = Lang::GetString(163042, product.Title);  // "Makes {0}"
        return product;
    }
    auto row = BuildingConfig::GetDataById(key);
    return row ? Unlocked{Lang::GetString(row->Name), Lang::GetString(row->Description), row->Icon()} : Unlocked();
}

// Classes on tab 2 have icons of their own. At present there are none.
Unlocked UnlockedResearch(int32_t key) {
    auto row = ScienceRootCfg_V2::GetDataById(key);
    if (!row) return {};
    // Serves as text key and as picture id: Lv 3 and Type 2 give science_lv_type_3_2. On tab 2 the
    // picture would be icon_science_class_2 instead.
    const std::string name = Format("science_lv_type_{0}_{1}", row->Lv, row->Type);
    return {Lang::GetString(name), Lang::GetString(Format("science_lv_type_des_{0}_{1}", row->Lv, row->Type)),
            row->Tab == 2 ? Format("icon_science_class_{0}", row->Type) : name};
}

Unlocked UnlockedTroops(int32_t key) {
    auto row = ArmsConfig::GetDataById(key);
    if (!row) return {};
    return {Lang::GetString(row->Name), Lang::GetString(row->Description), std::string(row->Icon) + "_small",
            "tool_troops_bg"};
}

// Entries are "level;effect;percent;seconds".
Unlocked UnlockedFlag(const BuildingConfigLine& row, int32_t level) {
    // The position in the list, counted from 1, picks the texts and the picture, so the order of
    // the entries matters. If the second entry is 4;7;15;5400, level 4 gives flag_name_22 and
    // flag_desc_2 with 15 percent and 90 minutes. The effect field isn't read here.
    for (size_t n = 1; n <= row.Unlock_Item.size(); ++n) {
        const auto parts = ParseNumbers(row.Unlock_Item[n - 1], ';');
        if (parts.size() < 4 || parts[0] != level) continue;
        const int32_t percent = parts[2], minutes = parts[3] / 60;
        return {Lang::GetString(Format("flag_name_{0}{0}", n)),  // 11, 22 ...: the locked flag's name
                Lang::GetString(Format("flag_desc_{0}", n), percent, minutes), Format("pic441000_2_{0}", n),
                "pic441000_2"};
    }
    return {};
}

Unlocked UnlockedBy(const IBuildDisplayModel& building, int32_t level, int32_t key) {
    using enum EnumBuildingType;
    switch (building.Type) {
        case MAIN: return UnlockedByMain(level, key);
        case SCIENCE: return UnlockedResearch(key);
        case FORT:
        case BARRACK1:
        case BARRACK2:
        case BARRACK3:
        case BARRACK4: return UnlockedTroops(key);
        case RTS_CLIMB: return {Lang::GetString("lanwei_name"), Lang::GetString("lanwei_desc"), "lanwei"};
        case MODEL_TABLE:
        case SAND_ARENA: return UnlockedItem(key);
        // A flag's model must have a Config here.
        case BATTLE_FLAG: return UnlockedFlag(*building.Config, key);  // its key is its level
        default: return {};
    }
}

void ShowPicture(UIHotImage& image, const std::string& id) {
    image.SetActive(!id.empty());
    image.SetHotImageId(id);
}

}  // namespace

// ---- values ----

std::string BuildUpgradeEffect::GetStringByValue(const BuildUpgradeEffectParams& params, int32_t value) {
    const char* suffix = params.Config->Buildeffectparaminfo_Suffix_Mask == Suffix_Enum::Percent ? "%" : "";
    switch (params.Config->Buildeffectparaminfo_Formatenum_Mask) {
        case Formatenum_Enum::None: return NumberText(value, "N0") + suffix;
        case Formatenum_Enum::Shortres: return ResourcePresentSpec::GetFormattedResourceString(value) + suffix;
        // 1250 becomes 12.50.
        case Formatenum_Enum::Dividbyk: return Format("{0:F2}", value / 100.0) + suffix;  // by 100, not by 1000
        case Formatenum_Enum::Time:  // the text has no sign, but in a better prison executions have to wait less
            return (value < 0 ? "-" : "") + TimeSpec::SecondsToTimeString(value) + suffix;
    }
    throw std::invalid_argument("A building's value has an unknown format.");
}

BuildUpgradeEffect BuildUpgradeEffect::Of(const BuildUpgradeEffectParams& params) {
    const int32_t gain = params.NextLevelValue - params.CurrentLevelValue;  // negative for taxes
    // A Positive prefix still gets no plus when the value falls: as a plain number, 20 to 15 shows
    // -5, while 20 to 25 shows +5. No change gives +0, which NextEffects may blank.
    const bool hasPlus = params.Config->Buildeffectparaminfo_Prefix_Mask == Prefix_Enum::Positive && gain >= 0;
    return {Lang::GetString(params.LanguageKey), GetStringByValue(params, params.CurrentLevelValue),
            (hasPlus ? "+" : "") + GetStringByValue(params, gain)};
}

BuildUpgradeEffect BuildUpgradeEffect::Of(const IBuildDisplayModel& building, BuildLevelEffect type) {
    using enum BuildLevelEffect;
    const std::string name = Lang::GetString(BuildEffectProvider::GetLevelPriviligeDesc(type, /*hasParms=*/false));
    // These three are shown without a number, so only the name is filled and the other two texts
    // stay empty.
    if (type == SCOUT_SKIN_EFFECT || type == SCOUT_ROBOT_AND_OFFICE_EFFECT ||
        type == SCOUT_ARMY_HEIGHTEN_AND_TROOP_DESIGN_EFFECT)
        return {name};

    // An absolute value is printed as it is; the others are ratios, and P1 multiplies by 100, so
    // 0.125 reads as 12.5 percent.
    const char* format = BuildEffectProvider::IsAbsoluteAValue(type) ? "{0:F1}" : "{0:P1}";
    // The value is looked up for the present level, the gain for the one after it.
    return {name,
            Format(format, BuildEffectProvider::GetBuildLevelEffectTotalValue(building.Type, building.Level, type)),
            "+" + Format(format, BuildEffectProvider::GetBuildLevelEffectValue(building.Type, building.Level + 1))};
}

void BuildUpgradeEffectCellItem::OnBind(Binder& node) {
    node("mLblLevelEffect", mEffectName);
    node("mLblLevelEffectValue", mEffectValue);
    node("mLblLevelEffectAdd", mEffectGain);
}

void BuildUpgradeEffectCellItem::Binding(const BuildUpgradeEffect& effect) {
    mEffectName->SetText(effect.EffectName);
    mEffectValue->SetText(effect.EffectValue);
    mEffectGain->SetText(effect.EffectAddValue);
}

// ---- unlocks ----

void BuildUnlockCellItem::OnBind(Binder& node) {
    node("mUnlockBtn", &BuildUnlockCellItem::OnUnlockClick);
    node("Picture/mUnlockNode", mPictureArea);
    node("Picture/mUnlockNode/mPicBg2", mGround);
    node("Picture/mUnlockNode/mPic", mPicture);
    node("Picture/mSprLock", mLock);
    node("Texts/mLblName", mName);
    node("Texts/When/mLblUnlockNewTip", mNewTip);
    node("Texts/When/mSprExpandUnlock", mExpansionMark);
    node("Texts/When/mLblUnlockLevelTip", mUnlockLevel);
}

void BuildUnlockCellItem::setType(const IBuildDisplayModel& building, int32_t configLevel, int32_t key) {
    // At level 5, an entry for level 6 counts as next and shows the new tip; one for level 8 gets
    // the lock and its level.
    const bool isNext = configLevel <= building.Level + 1;
    mNewTip->SetActive(isNext);
    mLock->SetActive(!isNext);
    mExpansionMark->SetActive(!isNext && configLevel > BuildingConstDefines::ExpandBaseLv);
    mUnlockLevel->SetActive(!isNext);
    // "{0}At Lv.{1}": a name may stand first, but here it is shown above.
    mUnlockLevel->SetText(
        Lang::GetString("maincity_unlock", "", BuildingUtils::GetBuildLevelDisplayNumber(configLevel)));

    const Unlocked unlocked = UnlockedBy(building, configLevel, key);
    mTitle = unlocked.Title;
    mDescription = unlocked.Description;
    mName->SetText(mTitle);
    ShowPicture(*mGround, unlocked.Ground);
    ShowPicture(*mPicture, unlocked.Picture);
    // Has to run before the return below: a cell that showed an item and is bound again to a
    // building would otherwise keep the old card.
    RemoveSubitemsFromNode(mPictureArea);
    if (!unlocked.Item) return;
    const Ref<ItemPresenter> card = AddSubitemToNode<ItemPresenter>(mPictureArea);
    card->SetContext(unlocked.Item, EnumPresenterStyle::BorderIconOnlyStyle);
    card->SetSize(mPictureArea->Size());
    // Taps are meant for the cell's own button, which opens the tip.
    card->SetClickActive(false);
}

void BuildUnlockCellItem::OnUnlockClick() {
    if (mTitle.empty()) return;
    const Ref<CommonObjectTipView> tip = OpenAlert<CommonObjectTipView>();
    tip->ShowView(mTitle, mDescription);
    // Cloning the whole area carries over whatever is in it, picture with ground or item card, so
    // the tip needs no separate cases.
    mPictureArea->Clone(tip->IconNodeStretch())->SetLocalScale({1.75f, 1.75f, 1});
}
