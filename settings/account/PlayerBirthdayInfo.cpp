/*
 * Shows the player's head, name and city level, and lets him enter a birthday as long as none is
 * set. A commit checks the two fields, asks for confirmation and hands the date to BirthDayModel,
 * with ShowBirthday as the callback. ShowBirthday reads the date from PlayerSystem, not from the
 * fields, and locks them once it is there.
 */
#include "settings/account/PlayerBirthdayInfo.h"

#include "city/buildings/BuildingSystem.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/BirthDayModel.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/GuideHand.h"
#include "ui/richtext/AsTyped.h"

namespace {

// There is no year: the 29th of February counts.
bool IsDate(int32_t month, int32_t day) {
    constexpr int32_t daysOfMonths[] = {31, 29, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
    // The month is tested first because it is the index: 13 stops before the table is read. For
    // 4/31 the entry at index 3 is 30, so the date is refused.
    return month >= 1 && month <= 12 && day >= 1 && day <= daysOfMonths[month - 1];
}

// A field that yields 0 is turned down by IsDate, so an empty one needs no test of its own.
int32_t NumberIn(const InputField& field) { return NumberOrZero(field.GetText()); }

}  // namespace

void PlayerBirthdayInfo::OnBind(Binder& node) {
    node("Player/mPlayerHead", mPlayerHead)("Player/Texts/mNameLabel", mName);
    node("Player/Texts/mCastleLabel", mCityLevel)("mPlayerBirthDay", mDatePart);
    node("mPlayerBirthDay/mInputMonth", mMonthField)("mPlayerBirthDay/mInputDay", mDayField);
    node("mPlayerBirthDay/mBtnCommit", mCommitButton, &PlayerBirthdayInfo::OnClickCommit);
    node("mLblBirthdayTip", mBirthdayTip);
}

void PlayerBirthdayInfo::OnInitializeComponent() {
    const CurrentPlayerModel& player = Me();
    mPlayerHead->SetPlayerInfo(player.Uid, player.PicVer.Value());
    // "VRX-S"
    mName->SetText(Format("{0} ({1}{2})", AsTyped(player.Name.Value()), Lang::GetString(108755), User().SelfServerId));
    // "City level:"
    mCityLevel->SetText(Lang::GetString(105249) + " " + std::to_string(BaseLevel()));
    for (const Ref<InputField>& field : {mMonthField, mDayField}) {
        field->SetContentType(InputField::ContentType::IntegerNumber);
        // Two characters still allow numbers such as 99, which are left to IsDate.
        field->SetCharacterLimit(2);
    }
    ShowBirthday();
}

// Runs when the view is set up and again as the callback of SetBirthday.
void PlayerBirthdayInfo::ShowBirthday() {
    const PlayerSystem& player = *Systems().Player();
    const bool isOn = player.DataConfig.Switch.ItemSwitch.Birthday_Switch;
    // Both parts must be there; a month without a day counts as not set.
    const bool isSet = player.Birthday_Month > 0 && player.Birthday_Day > 0;
    mDatePart->SetActive(isOn);
    mBirthdayTip->SetActive(isOn);
    mCommitButton->SetActive(!isSet);
    // Until a date is set, the fields keep what was typed and stay open for input.
    if (!isSet) return;
    mMonthField->SetText(std::to_string(player.Birthday_Month));
    mDayField->SetText(std::to_string(player.Birthday_Day));
    mMonthField->SetInteractable(false);
    mDayField->SetInteractable(false);
}

void PlayerBirthdayInfo::OnClickCommit() {
    if (mGuideHand) mGuideHand->Destroy();
    // The timer of AddBirthdayGuideHand tests this pointer, so it must not keep a hand that is
    // destroyed.
    mGuideHand = nullptr;
    const int32_t month = NumberIn(*mMonthField), day = NumberIn(*mDayField);
    if (!IsDate(month, day)) return ToastOf("birthday_3");  // "There is no such day."
    // Month and day are copied: the player confirms the numbers that were checked, whatever the
    // fields hold by then.
    const auto commit = [this, month, day] {
        Systems().Player()->BirthDayModel.SetBirthday(month, day, {this, &PlayerBirthdayInfo::ShowBirthday});
    };
    // "Your birthday is {0}/{1}, month and day. It can't be changed..."
    UIManager::CreateConfirmAlert(Lang::GetString("birthday_2", month, day), {this, commit});
}

// Needs the bound fields, so it can be called only after OnBind.
void PlayerBirthdayInfo::AddBirthdayGuideHand() {
    constexpr float angle = -45, distance = -45;
    mGuideHand = AddSubitemToNode<GuideHand>(mDayField->GetNode());
    mGuideHand->SetDirection(angle, /*flip=*/false);
    mGuideHand->SetPosition({distance, 0});
    // Polls the focus ten times a second and only hides the hand; OnClickCommit destroys it. After
    // that the pointer is null and the timer does nothing.
    const auto hide = [this] {
        if (mGuideHand && (mMonthField->isFocused() || mDayField->isFocused())) mGuideHand->Hide();
    };
    Timer::Every(0.1, {this, hide}).AddTo(Disposables());
}
