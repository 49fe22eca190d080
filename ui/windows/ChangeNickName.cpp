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
constexpr std::string_view refused[] = {")", "[", "]", "{", "}", ":", "：", ",", "，"};
constexpr int32_t nameIsTaken = -1;

}  // namespace

ChangeNickName::ChangeNickName() { SetAsset("uialertviewitems/prefab/changenickname.assetbundle"); }

void ChangeNickName::OnBind(Binder& node) {
    node("TransNode/TopNode/TitleName", mTitleNameStyledText);
    node("TransNode/CenterNode/InputField", mInputField);
    node("TransNode/CenterNode/InputField/FailedSpr", mFailedSpr);
    node("TransNode/CenterNode/InputField/SucceedSpr", mSucceedSpr);
    node("TransNode/CenterNode/m_msgLabel", mMsgLabel);
    node("TransNode/BottomNode/ConfirmIconBtn", mConfirmIconBtn, &ChangeNickName::OnClickBtn);
    node("TransNode/BottomNode/ConfirmNormalBtn", mConfirmNormalBtn, &ChangeNickName::OnClickBtn);
    node("TransNode/BottomNode/ExamineBtn", mExamineBtn);
}

void ChangeNickName::OnInitializeComponent() {
    mInputField->onValidateInput = [](const std::string&, int, char32_t typed) { return RefuseEmojiAndBreaks(typed); };
    InitData();
    InitBtn();
    mMsgLabel->SetText(*LocalFiter(""));  // "A name has 2 to 16 letters."
    IsCanChange(false);
    mFailedSpr->SetActive(false);
    mExamineBtn->SetActive(false);
    mInputField->onValueChanged.AddListener({this, &ChangeNickName::OnEdit});
}

void ChangeNickName::InitData() {
    mListExistsName.clear();
    mInputField->SetCharacterLimit(MAX_CHAR_LENGTH);
    mInputField->SetText("");
    mTitleNameStyledText->SetText(GetTitleName());
}

// "Change"
std::string ChangeNickName::GetConfirmText(bool isFree) { return Lang::GetString(isFree ? Lang::Free : 110174); }

void ChangeNickName::InitBtn() {
    const bool paysGold = !mIsFree && mChangeNameItemInfo.Count <= 0;
    mConfirmIconBtn->SetActive(paysGold);
    mConfirmNormalBtn->SetActive(!paysGold);
    mConfirmNormalBtn->SetButtonText(GetConfirmText(mIsFree));
    mConfirmIconBtn->SetButtonLabelString(GetConfirmText(/*isFree=*/false));
    mConfirmIconBtn->SetNumberText(std::to_string(mChangeNameItemInfo.Gold_Price));
    mConfirmIconBtn->SetSpriteName(IconSpriteName(IconType::Gold));
}

void ChangeNickName::SetExamineState() {
    mExamineBtn->SetActive(true);
    mConfirmIconBtn->SetActive(false);
    mConfirmNormalBtn->SetActive(false);
}

// ---- checks ----

std::optional<std::string> ChangeNickName::LocalFiter(const std::string& name) const {
    if (name.starts_with("(")) return Lang::GetString(113995);  // "A name can't begin with ("
    // "A name can't contain {0}"
    for (std::string_view symbol : refused)
        if (name.find(symbol) != name.npos) return Lang::GetString(105229, symbol);
    if (Utf16Length(name) < MIN_CHAR_LENGTH) return Lang::GetString(105223);  // "A name has 2 to 16 letters."
    // "This name is taken."
    if (std::ranges::find(mListExistsName, name) != mListExistsName.end()) return Lang::GetString(105251);
    return {};
}

void ChangeNickName::OnEdit() {
    const std::string name = mInputField->GetText();
    const std::optional<std::string> fault = LocalFiter(name);
    const int32_t check = ++mLastCheck;
    mMsgLabel->SetText(fault.value_or(""));
    IsCanChange(false);
    if (fault) return;
    mFailedSpr->SetActive(false);  // nobody knows yet
    SendCheckCommand(name, {this, [this, name, check](const SFSObject& reply) { OnChecked(name, check, reply); }});
}

// Ignores replies that come after another edit, or after the change.
void ChangeNickName::OnChecked(const std::string& name, int32_t check, const SFSObject& reply) {
    const bool isTaken = reply.EnsureGetInt("exist") == nameIsTaken;
    if (isTaken) AddExistsName(name);
    if (check != mLastCheck) return;
    // "This name is taken.", "This name is free. {0} more {0:letter..."
    mMsgLabel->SetText(isTaken ? Lang::GetString(105251)
                               : Lang::GetString(105224, MAX_CHAR_LENGTH - reply.EnsureGetInt("length")));
    IsCanChange(!isTaken);
}

void ChangeNickName::IsCanChange(bool value) {
    mFailedSpr->SetActive(!value);
    mSucceedSpr->SetActive(value);
    EnableConfirm(value);
}

void ChangeNickName::EnableConfirm(bool value) {
    mIsCanChange = value;
    mConfirmIconBtn->SetInteractable(value);
    mConfirmNormalBtn->SetInteractable(value);
}

// ---- the change ----

void ChangeNickName::OnClickBtn() {
    if (!mIsCanChange || ChannelAlertSpec::IsKEL_CN_LEGAL_GUEST_CANTDO()) return;
    if (mIsFree || mChangeNameItemInfo.Count > 0)
        Change();
    else
        // "Change the name for {0:N0} gold?"
        UIManager::CreateConfirmAlert(Lang::GetString(105219, mChangeNameItemInfo.Gold_Price),
                                      {this, &ChangeNickName::OnUseGoldComfirm});
}

void ChangeNickName::OnUseGoldComfirm() {
    if (HasGoldOrOffersShop(mChangeNameItemInfo.Gold_Price, /*backToMain=*/true)) Change();
}

void ChangeNickName::CommandCallBack() {
    CloseContainer();
    if (PublishHelper::IsKEL_ThirdChannel_Android_CN())
        ThirdChannelLoginHelper::ChannelLogin()->DoChannelSDKReportPlayerInfo({});
}

// Works only once: the next change needs another edit.
void ChangeNickName::Change() {
    ++mLastCheck;
    EnableConfirm(false);
    if (mIsFree)
        SendFreeCommand(mInputField->GetText());
    else
        SendUseItemCommand(mInputField->GetText(), mChangeNameItemInfo.UUID);
}
