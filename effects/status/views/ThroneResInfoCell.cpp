/*
 * Shows one buff of the kingdom and lets a player who holds the right office grant it. The texts
 * follow from the model alone, while the bar and the buttons follow from how much time is left.
 * When the countdown ends it calls ShowState again, so the cell goes back to its buttons without
 * new data. A click checks the price first, then sends the buff or hands it to the alliance's
 * view.
 */
#include "effects/status/views/ThroneResInfoCell.h"

#include "alliance/core/AllianceSystem.h"
#include "config/combat/HeroSkillTables.h"
#include "effects/status/KingdomManagerBuffInfo.h"
#include "effects/status/StatusParts.h"
#include "engine/text/Parse.h"
#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/controls/BarFill.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"

void ThroneResInfoCell::OnBind(Binder& node) {
    node("mSprIcon", mIcon);
    node("Texts/mLblName", mName);
    node("Texts/mLblDesc", mDescription);
    node("Texts/mLblOfficer", mOffices);
    node("Texts/mNodeTimeBar", mBar);
    node("Texts/mNodeTimeBar/mLblTime", mTimeLeft);
    node("mBtnBuy", mBuyButton, &ThroneResInfoCell::OnClickBuy);
    node("mBtnBuyRes", mChooseButton,
         [this] { Systems().WorldMap()->ThroneController().SendResourceFlush(mBuff->Config->Id); });
}

void ThroneResInfoCell::Binding(const Ref<KingBuffModel>& model) {
    SetData(model, GameEffects().GetKingdomManagerBuffInfo());
}

void ThroneResInfoCell::SetData(const Ref<KingBuffModel>& model, const Ref<KingdomManagerBuffInfo>& granted) {
    // The methods below rely on mBuff and its Config, so a model that lacks its row is not taken
    // in and the cell keeps what it showed.
    if (!model || !model->Config) return;
    mBuff = model;
    mGranted = granted;
    ShowTexts();
    ShowState();
}

void ThroneResInfoCell::ShowTexts() {
    const Kingdom_Thron_BuffConfigLine& row = *mBuff->Config;
    const std::string name = Lang::GetString(row.Name), desc = Lang::GetString(row.Desc);
    mIcon->SetHotImageId(Buffs::ImageId(row.Icon));
    // A resource's texts are shown as they stand. The others are filled with the value, the hours
    // of effect and the hours of cool-down, in that order.
    mName->SetText(row.Res >= 1 ? name : Format(name, mBuff->Value));
    mDescription->SetText(row.Res >= 1 ? desc
                                       : Format(desc, mBuff->Value, mBuff->EffectTime / TimeHelper::ONE_HOUR,
                                                mBuff->ColdTime / TimeHelper::ONE_HOUR));
}

// Until when the bar runs: a decree's shows its cool-down.
int64_t ThroneResInfoCell::EndTime() const {
    const int32_t id = mBuff->Config->Id;
    if (KingdomManagerBuffInfo::IsResourceBuff(id)) return mGranted->ActiveResEndTime;
    return mBuff->IsDecreeBuff() ? mBuff->ColdEndTime : mGranted->GetEndTimeById(id);
}

// Has to choose by the same cases as EndTime, or the bar would show a share of the wrong span: a
// decree counts down its cool-down, so its whole is ColdTime and not EffectTime.
int32_t ThroneResInfoCell::WholeTime() const {
    if (KingdomManagerBuffInfo::IsResourceBuff(mBuff->Config->Id)) return TimeHelper::ONE_DAY;
    return mBuff->IsDecreeBuff() ? mBuff->ColdTime : mBuff->EffectTime;
}

// What has no price has no bar. While one resource is chosen, no other can be.
void ThroneResInfoCell::ShowState() {
    const int32_t id = mBuff->Config->Id;
    const bool isResource = KingdomManagerBuffInfo::IsResourceBuff(id);
    const bool hasPrice = mBuff->Gold > 0 || mBuff->Score > 0;
    const int64_t end = EndTime();
    const bool hasTimeLeft = TimeHelper::GetWorldTimestampInSec() < end, canGrant = !hasTimeLeft && MayGrant();
    // While a resource runs, the cells of the other resources show neither bar nor button.
    const bool showsTime = hasTimeLeft && (isResource ? mGranted->ResType == id : hasPrice);

    mChooseButton->SetActive(canGrant && isResource);
    mBuyButton->SetActive(canGrant && !isResource && hasPrice);
    // Gold goes before score: with Gold 50 and Score 20 the button shows 50 in gold, and
    // OnClickBuy leaves the score unchecked.
    mBuyButton->SetSpriteName(mBuff->Gold > 0 ? IconSpriteName(IconType::Gold) : "king_score");
    mBuyButton->SetNumberText(std::to_string(mBuff->Gold > 0 ? mBuff->Gold : mBuff->Score));
    ShowOffices(showsTime);

    const int32_t totalSeconds = WholeTime();
    mBar->SetActive(showsTime);
    mTimeLeft->OnTick = {this,
                         [this, totalSeconds](int32_t left) { mBar->SetValue(BarFill::Share(left, totalSeconds)); }};
    mTimeLeft->Until(end, {this, &ThroneResInfoCell::ShowState});
}

void ThroneResInfoCell::ShowOffices(bool showsTime) {
    const bool isShown = !showsTime && mBuff->IsDecreeBuff() && Tuning().Switch.ItemSwitch.BigThroneOptimization;
    mOffices->SetActive(isShown);
    if (!isShown) return;
    std::string offices;
    // An id without an office row is left out of the list.
    for (int32_t id : ParseNumbers(mBuff->Config->Officer))
        if (const auto office = OfficeConfig::GetDataById(id)) offices += " " + Lang::GetString(office->Name);
    mOffices->SetText(Lang::GetString("throneopt_buff_office_need", offices));
}

// Only at home: in his own kingdom, and not while the map shows another one.
bool ThroneResInfoCell::MayGrant() const {
    const auto& user = User();
    // Officer is text. When it holds no number there is no office, and nothing can be granted.
    const std::optional<int32_t> office = ParseNumber<int32_t>(user.Officer);
    return user.IsInSelfServer() && !Systems().WorldMap()->NavigateController().IsLookingElsewhere() && office &&
           mBuff->Config->IsGrantedBy(*office);
}

void ThroneResInfoCell::OnClickBuy() {
    WorldMapThroneController& throne = Systems().WorldMap()->ThroneController();
    // Without enough gold the click ends here. Otherwise a buff with Single below 1 is sent at
    // once, and any other goes on to the alliance's view; with no alliance system nothing happens.
    if (!HasGoldOrOffersShop(mBuff->Gold)) return;
    if (mBuff->Gold < 1 && throne.KindomOfficerModel.KingScore.Value() < mBuff->Score)
        UIManager::CreateConfirmAlert(Lang::GetString("throneopt_buff_use_tip2"));  // "The kingdom has too few..."
    else if (mBuff->Config->Single < 1)
        throne.SendKingBuff(std::to_string(mBuff->Config->Id), "");
    else if (Ptr<AllianceSystem> alliance = Systems().Alliance())
        alliance->ShowThroneBuffView(mBuff);
}
