/*
 * Each edit locks the confirm buttons and takes a new number from mLastCheck; a name that passes
 * the local checks goes to the server with that number. Of the replies, only the one with the
 * latest number may unlock the buttons. A press then leads to Change, directly if the rename is
 * free or an item is there, otherwise after a question about gold. Change locks the buttons again
 * and sends one of the two commands of the subclass.
 */
#include "ui/windows/ChangeNickName.h"

#include "app/localization/Lang.h"
#include "app/platform/PublishHelper.h"
#include "app/specs/ChannelAlertSpec.h"
#include "engine/text/Utf.h"
#include "engine/ui/text/InputField.h"
#include "login/channels/ThirdChannelLogin.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/controls/IconNumberButton.h"
#include "ui/controls/IconType.h"
#include "ui/core/UIManager.h"

namespace {

// They mean something in texts with names, as in "(ABC)Bob: [512:640]". "(" is only refused at the beginning.
constexpr std::string_view refusedSymbols[] = {")", "[", "]", "{", "}", ":", "：", ",", "，"};
// The value of "exist" in a reply that marks a name as used; any other value counts as free.
constexpr int32_t nameIsTaken = -1;

}  // namespace

ChangeNickName::ChangeNickName() { SetAsset("uialertviewitems/prefab/changenickname.assetbundle"); }

void ChangeNickName::OnBind(Binder& node) {
    node("TransNode/TopNode/TitleName", mTitle);
    node("TransNode/CenterNode/InputField", mInputField);
    node("TransNode/CenterNode/InputField/FailedSpr", mRefusedMark);
    node("TransNode/CenterNode/InputField/SucceedSpr", mAcceptedMark);
    node("TransNode/CenterNode/m_msgLabel", mMessage);
    node("TransNode/BottomNode/ConfirmIconBtn", mPaidConfirmButton, &ChangeNickName::OnConfirm);
    node("TransNode/BottomNode/ConfirmNormalBtn", mConfirmButton, &ChangeNickName::OnConfirm);
    node("TransNode/BottomNode/ExamineBtn", mReviewButton);
}

void ChangeNickName::OnInitializeComponent() {
    mInputField->onValidateInput = [](const std::string&, int, char32_t typed) { return RefuseEmojiAndBreaks(typed); };
    // Comes before ShowPrice, which reads mIsFree and mRenameItem, so a subclass can fill them in
    // its InitData.
    InitData();
    ShowPrice();
    mMessage->SetText(*FaultOf(""));  // "A name has 2 to 16 letters."
    IsCanChange(false);
    // IsCanChange(false) has just shown this mark, but nothing has been typed yet that could be
    // refused.
    mRefusedMark->SetActive(false);
    mReviewButton->SetActive(false);
    // Added last, so text set during InitData can't start a check.
    mInputField->onValueChanged.AddListener({this, &ChangeNickName::OnEdit});
}

void ChangeNickName::InitData() {
    // Names given to AddExistsName before this runs are lost.
    mTakenNames.clear();
    mInputField->SetCharacterLimit(MAX_CHAR_LENGTH);
    mInputField->SetText("");
    mTitle->SetText(GetTitleName());
}

// "Change"
std::string ChangeNickName::GetConfirmText(bool isFree) { return Lang::GetString(isFree ? Lang::Free : 110174); }

void ChangeNickName::ShowPrice() {
    // An item goes before gold: with Count 1 and a price of 500 the plain button shows, with Count
    // 0 the one with 500 on it.
    const bool paysGold = !mIsFree && mRenameItem.Count <= 0;
    mPaidConfirmButton->SetActive(paysGold);
    mConfirmButton->SetActive(!paysGold);
    mConfirmButton->SetButtonText(GetConfirmText(mIsFree));
    mPaidConfirmButton->SetButtonLabelString(GetConfirmText(/*isFree=*/false));
    mPaidConfirmButton->SetNumberText(std::to_string(mRenameItem.Gold_Price));
    mPaidConfirmButton->SetSpriteName(IconSpriteName(IconType::Gold));
}

void ChangeNickName::SetExamineState() {
    // Call it after OnInitializeComponent, which hides this button and shows one of the other two.
    mReviewButton->SetActive(true);
    mPaidConfirmButton->SetActive(false);
    mConfirmButton->SetActive(false);
}

// ---- checks ----

std::optional<std::string> ChangeNickName::FaultOf(const std::string& name) const {
    if (name.starts_with("(")) return Lang::GetString(113995);  // "A name can't begin with ("
    // "A name can't contain {0}"
    for (std::string_view symbol : refusedSymbols)
        if (name.find(symbol) != name.npos) return Lang::GetString(105229, symbol);
    // Tests the lower limit only; the upper one is the character limit that InitData sets on the
    // field.
    if (Utf16Length(name) < MIN_CHAR_LENGTH) return Lang::GetString(105223);  // "A name has 2 to 16 letters."
    // "This name is taken."
    if (std::ranges::find(mTakenNames, name) != mTakenNames.end()) return Lang::GetString(105251);
    return {};
}

void ChangeNickName::OnEdit() {
    const std::string name = mInputField->GetText();
    const std::optional<std::string> fault = FaultOf(name);
    // Counts faulty names too. If "Bob" is sent as check 1 and the field then becomes "B", check 2
    // makes the late reply to "Bob" outdated.
    const int32_t check = ++mLastCheck;
    IsCanChange(false);
    if (fault) return mMessage->SetText(*fault);
    mRefusedMark->SetActive(false);  // nobody knows yet, and the message stays until somebody does
    SendCheckCommand(name, {this, [this, name, check](const SFSObject& reply) { OnChecked(name, check, reply); }});
}

// Ignores replies that come after another edit, or after the change.
void ChangeNickName::OnChecked(const std::string& name, int32_t check, const SFSObject& reply) {
    const bool isTaken = reply.EnsureGetInt("exist") == nameIsTaken;
    // Done even for an outdated reply, since it still holds for that name: typing it again fails
    // in FaultOf without another request.
    if (isTaken) AddExistsName(name);
    if (check != mLastCheck) return;
    // Must precede the message, because accepting a name clears the text. For a free name, a
    // "length" of 5 puts 16 - 5 = 11 into it.
    IsCanChange(!isTaken);
    // "This name is taken.", "This name is free. {0}..."
    mMessage->SetText(isTaken ? Lang::GetString(105251)
                              : Lang::GetString(105224, MAX_CHAR_LENGTH - reply.EnsureGetInt("length")));
}

// A refusal leaves the message alone, so the caller has to set the reason.
void ChangeNickName::IsCanChange(bool value) {
    if (value) mMessage->SetText("");  // an earlier name's fault
    mRefusedMark->SetActive(!value);
    mAcceptedMark->SetActive(value);
    EnableConfirm(value);
}

void ChangeNickName::EnableConfirm(bool value) {
    mIsAccepted = value;
    mPaidConfirmButton->SetInteractable(value);
    mConfirmButton->SetInteractable(value);
}

// ---- the change ----

void ChangeNickName::OnConfirm() {
    if (!mIsAccepted || ChannelAlertSpec::IsKEL_CN_LEGAL_GUEST_CANTDO()) return;
    // The same condition as in ShowPrice, so what happens fits the button that is visible.
    if (mIsFree || mRenameItem.Count > 0)
        Change();
    else
        // "Change the name for {0:N0} gold?"
        UIManager::CreateConfirmAlert(Lang::GetString(105219, mRenameItem.Gold_Price),
                                      {this, &ChangeNickName::PayWithGold});
}

void ChangeNickName::PayWithGold() {
    if (HasGoldOrOffersShop(mRenameItem.Gold_Price, /*backToMain=*/true)) Change();
}

void ChangeNickName::CommandCallBack() {
    CloseContainer();
    if (PublishHelper::IsKEL_ThirdChannel_Android_CN())
        ThirdChannelLoginHelper::ChannelLogin()->DoChannelSDKReportPlayerInfo({});
}

// Works only once: the next change needs another edit.
void ChangeNickName::Change() {
    // Makes a reply that is still under way outdated, so it can't unlock the buttons after the
    // command was sent.
    ++mLastCheck;
    EnableConfirm(false);
    // A free change spends no item even if there is one. Payment with gold takes the second branch
    // as well, with whatever UUID mRenameItem holds.
    if (mIsFree)
        SendFreeCommand(mInputField->GetText());
    else
        SendUseItemCommand(mInputField->GetText(), mRenameItem.UUID);
}
