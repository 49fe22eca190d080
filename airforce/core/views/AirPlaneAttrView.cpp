/*
 * Lists the attributes of one plane in four sections that can be folded, each with a title that
 * also leads to the place where its attributes are raised. Each change builds the whole table
 * anew: ShowSections asks RowsOf for the rows of every open section, and these come from
 * PlaneEffects, filtered by IsListed according to the chosen type of display. Equipment has groups
 * of its own within its section.
 */
#include "airforce/core/views/AirPlaneAttrView.h"

#include "airforce/core/AirforceSpec.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/views/AirplaneInfoViews.h"
#include "config/general/PresentationTables.h"
#include "effects/GameEffectSpec.h"
#include "player/PlayerSystem.h"
#include "player/config/UnlockDataProvider.h"
#include "ui/ViewParts.h"

void AirPlaneAttrView::SetData(const Ref<AirplaneInfo>& plane, EnumShowAttrType showType) {
    mPlane = plane;
    mShowAttrType = showType;
    SetTitle(Lang::GetString(102136));  // "Attributes"
    ShowSections();
}

void AirPlaneAttrView::ShowSections() {
    // The section is the index into these titles, so they must stay in the order of the enum,
    // whatever the order of the loop below.
    constexpr const char* titles[SectionCount] = {"airplane_plugin", "airforce_tech_title",
                                                  "manual_62092",  // "Equipment"
                                                  "164977"};       // "Plane"
    AttrDataList rows;
    for (Section section : {ComponentSection, ScienceSection, EquipSection, PlaneSection}) {
        // The section is captured by value, since the callback runs when the loop is long over.
        // Folding only flips the flag and builds the table again.
        const Callback<> fold(this, [=, this] {
            mIsFolded[section] = !mIsFolded[section];
            ShowSections();
        });
        const Callback<> go(this, [=, this] { GoTo(section); });
        rows.push_back(Make<AirplaneAttrTitleData>(Lang::GetString(titles[section]), fold, go, !mIsFolded[section]));
        // A folded section keeps its title, by which it can be opened again, and its effects
        // aren't calculated.
        if (mIsFolded[section]) continue;
        const AttrDataList sectionRows = RowsOf(section);
        rows.insert(rows.end(), sectionRows.begin(), sectionRows.end());
        const auto style = section == EquipSection ? TextStyleEnum::WhiteBlue_Small_ : TextStyleEnum::WhiteBlue_Normal_;
        // The tip also appears if the plane has effects but the filter hides all of them.
        if (sectionRows.empty()) rows.push_back(Make<CommonAttrContentData>(Lang::GetString("none_effect_tip"), style));
    }
    UpdateTableView(rows);
}

AttrDataList AirPlaneAttrView::RowsOf(Section section) const {
    switch (section) {
        case ComponentSection: return GetNormalEffectList(PlaneEffects::GetCommponentsEffect(*mPlane));
        case ScienceSection: return GetNormalEffectList(PlaneEffects::GetSciencesEffect(*mPlane));
        case EquipSection: return GetEquipAttrList();
        default: return GetNormalEffectList(PlaneEffects::GetPlaneAttrEffect(*mPlane));
    }
}

bool AirPlaneAttrView::IsListed(GameEffect effect) const {
    using namespace AfEffectProvider;
    const auto guards = [&](EnumAirplaneState zone) {
        // The state is looked up by id among the player's own planes, not read from the plane
        // shown.
        return Systems().Airforce()->AirplaneCtl().HasAirplaneInState(mPlane->Id, zone);
    };
    switch (mShowAttrType) {
        case EnumShowAttrType::TroopWorkEffect:  // of the plane that guards the defence zone
            return isEffectWorkInTroop(effect) || isEffectWorkInDefense(effect);
        case EnumShowAttrType::GuardWorkEffect:
            // A plane that guards the economic zone lists only what works there. One that guards
            // neither zone lists nothing, and each open section shows the tip.
            return (guards(EnumAirplaneState::enGuardEconomicZone) && isEffectWorkInEconomic(effect)) ||
                   (guards(EnumAirplaneState::enGuardBattleZone) && isEffectWorkInDefense(effect));
        default: return true;
    }
}

AttrDataList AirPlaneAttrView::GetNormalEffectList(const AfEffects& effects) const {
    AttrDataList rows;
    // Values are already percentages and aren't multiplied: 12.34 is shown as +12.3%. Rolled
    // effects have a second decimal place, and would read +12.34%.
    for (const auto& [effect, value] : effects)
        if (IsListed(effect))
            rows.push_back(Make<NormalEffectAttrData>(static_cast<int32_t>(effect), GameEffectSpec::EffectName(effect),
                                                      Format("+{0:F1}%", value)));
    return rows;
}

AttrDataList AirPlaneAttrView::RowsOfRolledEffects() const {
    AttrDataList rows;
    for (const auto& [effect, rolled] : PlaneEffects::GetEquipIdentifyEffect(*mPlane))
        if (IsListed(effect))
            rows.push_back(Make<AfEquipIdentifyAttrData>(GameEffectSpec::EffectName(effect),
                                                         Format("+{0:F2}%", rolled.Value), rolled.Color));
    return rows;
}

AttrDataList AirPlaneAttrView::RowsOfSeriesEffects() const {
    AttrDataList rows;
    // An effect without a row in the configuration is dropped, as the row gives both its name and
    // the format of its value. These are the tiers reached now, hence the fixed flag for enabled.
    for (const auto& [effect, value] : PlaneEffects::GetEquipSeriesEffect(*mPlane))
        if (const auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect)); row && IsListed(effect))
            rows.push_back(Make<AfEquipSerieAttrData>(Lang::GetString(row->Short.empty() ? row->Name : row->Short),
                                                      row->GetStringValue(value), /*enable=*/true,
                                                      /*realValue=*/true));
    return rows;
}

AttrDataList AirPlaneAttrView::GetEquipAttrList() const {
    AttrDataList rows;
    const auto addGroup = [&](EnumAfEquipTitleAttrType type, const AttrDataList& group) {
        // A group without rows gets no heading either. So the result is empty if all three are,
        // and ShowSections can tell that it has to show the tip.
        if (group.empty()) return;
        rows.push_back(Make<CommonAttrContentData>(AirforceSpec::GetEquipAttrTypeName(type),
                                                   TextStyleEnum::KEL_Yellow_W2_Normal_));
        rows.insert(rows.end(), group.begin(), group.end());
    };
    addGroup(EnumAfEquipTitleAttrType::Base, GetNormalEffectList(PlaneEffects::GetEquipBaseEffect(*mPlane)));
    addGroup(EnumAfEquipTitleAttrType::Identify, RowsOfRolledEffects());
    addGroup(EnumAfEquipTitleAttrType::Serie, RowsOfSeriesEffects());
    return rows;
}

void AirPlaneAttrView::GoTo(Section section) {
    const EnumUnlockType feature = section == EquipSection ? EnumUnlockType::GZZX : EnumUnlockType::FJSD;
    // Checked before anything closes, so a locked feature leaves the player where he is.
    if (!CheckUnlocked(feature)) return;
    AfUIController& windows = Systems().Airforce()->UIController;
    CloseAlert();
    if (section == EquipSection) {
        // The windows in between are closed first, so that the centre opens directly above the
        // main screen.
        UIManager::BackToUIMain();
        windows.ShowAirforceCenterView();
    } else if (!AirplaneInfoViewV2::IsOnTop()) {
        windows.OpenAirplaneInfoView(mPlane);
    }
}
