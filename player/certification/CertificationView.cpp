#include "player/certification/CertificationView.h"

#include "engine/reactive/MessageBroker.h"
#include "engine/text/Utf.h"
#include "player/PlayerSystem.h"
#include "player/certification/CertificationController.h"
#include "settings/PreferenceTypes.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace {

constexpr size_t oldIdLength = 15, idLength = 18;

// "YYYYMMDD". Older numbers leave out the century.
std::string BirthdayIn(const std::string& idNum) {
    return idNum.size() == oldIdLength ? "19" + idNum.substr(6, 6) : idNum.substr(6, 8);
}

bool IsLegalBirthday(const std::string& birthday) {
    const std::string century = birthday.substr(0, 2);
    const int month = std::stoi(birthday.substr(4, 2)), day = std::stoi(birthday.substr(6, 2));
    return (century == "19" || century == "20") && month >= 1 && month <= 12 && day >= 1 && day <= 31;
}

}  // namespace

Ref<UIAlertView> CertificationView::Open(bool isImposed) {
    // An imposed one lies over the notice that his time is up: that comes again while he types.
    const auto alert =
        UIManager::CreateCustomAlert<CertificationView>(isImposed ? ViewLayer::Notice : ViewLayer::Cover);
    alert->SetClickBGClose(!isImposed);
    alert->SetKeyBackEnable(!isImposed);
    alert->Content->mCloseButton->SetActive(!isImposed);
    return alert;
}

void CertificationView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("Title/btn_Close", mCloseButton);
    node("m_tip1", mRewardTip)("m_rewardNode", mRewards)("m_tip2", mWhyTip);
    node("Name/m_userName", mNameCaption)("Name/mNameInputField", mNameInputField);
    node("Name/mNameInputField/Placeholder", mNameHint);
    node("Number/m_idNum", mIdCaption)("Number/mIdInputField", mIdInputField);
    node("Number/mIdInputField/Placeholder", mIdHint);
    node("Bottom/m_btnOK", mOkButton, &CertificationView::OnClickConfirm);
}

void CertificationView::OnInitializeComponent() {
    const std::pair<Ref<StyledText>, const char*> texts[] = {
        {mTitle, "实名认证"},                              // "Certification"
        {mRewardTip, "成功认证后，可领取下方认证礼包："},  // "It brings these gifts:"
        // "The law asks for your name and identity number before you can play. They are used for nothing else."
        {mWhyTip,
         "亲爱的长官您好：\n您的游戏账号尚未进行实名认证，根据法律法规的相关要求，网络游戏用户需要使用有效身份证进行实"
         "名认证，才能登录游戏"
         "。\n为了更好地享受游戏，请先进行实名认证。\n您的身份信息仅用于实名认证，我们不会将此信息用于其他任何目的"},
        {mNameCaption, "真实姓名："},  // "Name:"
        {mIdCaption, "身份证号："},    // "Identity number:"
        {mNameHint, "输入姓名"},       // "Type your name"
        {mIdHint, "输入身份证号"},     // "Type your number"
    };
    for (const auto& [label, text] : texts) label->SetText(text);
    mOkButton->SetButtonText("提交认证");  // "Send"
    mRewards->SetRewards(Systems().Player()->CertificationController.ListRewards(), /*side=*/80);
}

void CertificationView::OnClickConfirm() {
    const std::string name = mNameInputField->GetText(), id = mIdInputField->GetText();
    if (name.empty()) return UIManager::CreateToast("请输入真实姓名！");  // "Please type your name!"
    if (id.empty()) return UIManager::CreateToast("请输入身份证号！");    // "Please type your number!"
    // "That isn't an identity number. Please check it."
    if (!PlayerInfoIsLegal(id)) return UIManager::CreateToast("您输入的身份证号码有误，请核对后再次输入！");
    const auto onCertified = [this] {
        MessageBroker::Publish(SettingNotify());  // the main screen looks anew at what it shows
        CloseAlert();
    };
    Systems().Player()->CertificationController.SendCertificationCommand(name, id, {this, onCertified});
}

// All are digits, but the last character of a newer number may be an X.
bool CertificationView::PlayerInfoIsLegal(const std::string& idNum) {
    if (idNum.size() != oldIdLength && idNum.size() != idLength) return false;
    const char last = idNum.back();
    const bool endsInX = idNum.size() == idLength && (last == 'X' || last == 'x');
    if (!std::all_of(idNum.begin(), idNum.end() - 1, IsDigit) || idNum[0] == '0') return false;
    return (IsDigit(last) || endsInX) && IsLegalBirthday(BirthdayIn(idNum));
}
