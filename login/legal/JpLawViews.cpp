#include "login/legal/JpLawViews.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PublishHelper.h"
#include "engine/time/Timer.h"
#include "login/LoginSystem.h"
#include "login/legal/JapanLanguage.h"
#include "login/legal/JpLawSystem.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "settings/PrivateRules.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/UIRichText.h"
#include "ui/style/StyledButton.h"

namespace {

constexpr double noticeTime = 3;

// Playing is free, but some things cost money. Players under 20 need their parents' consent to both.
constexpr const char* japaneseNotice =
    "■ご注意■\nこのアプリは基本無料で遊べますが、一部有料でアイテムを買うこともできます。\n\n"
    "■未成年（20歳未満）の方へ■\n"
    "このアプリを遊ぶときは、法定代理人（ご両親等）の許可をもらってください。有料でアイテムを買うときは、必ず法定代理人"
    "（ご両"
    "親等）に許可をもらうか、一緒に買うようにしてください。";
// The advice that Chinese games must give: beware of fraud, and don't play too much.
constexpr const char* chineseNotice =
    "抵制不良游戏，拒绝盗版游戏\n注意自我保护，谨防受骗上当\n适度游戏益脑，沉迷游戏伤身\n合理安排时间，享受健康生活\n\n"
    "为了您的健康，请合理控制游戏时间";

struct PublicationLine {
    const char *label, *key;
};
constexpr PublicationLine publication[] = {
    {"审批文号：", "approval"},     {"网络游戏出版物号：", "isbn"},  {"文网游备字：", "culture"},
    {"著作权人：", "rightsHolder"}, {"出版服务单位：", "publisher"}, {"著作权号：", "copyright"},
};

struct AgeBand {
    const char* text;
    double limit;  // yen a month
};
constexpr AgeBand ageBands[] = {
    // under 16, 16 to 19, 20 and older
    {"16歳未満（一か月5,000円まで）", 5000},
    {"16歳~19歳（一か月20,000円まで）", 20000},
    {"20歳以上（制限なし）", -1},
};

}  // namespace

// ---- the notice at the start ----

void JpLawView::OnBind(Binder& node) {
    node("mLbl", mLbl)("mLblCnTitle", mLblCnTitle)("mLblCnTip", mLblCnTip);
    for (size_t i = 0; i < std::size(mLblCnInfo); ++i) node(Format("mLblCnInfo{0}", i + 1), mLblCnInfo[i]);
}

void JpLawView::OnInitializeComponent() {
    SetChinese(false);
    mLbl->SetText(japaneseNotice);
    Timer::After(noticeTime, {this,
                              [this] {
                                  Close();
                                  Systems().Login()->ShowLoading();
                              }})
        .AddTo(Disposables());
}

void JpLawView::SetChinese(bool chinese) {
    mLbl->SetActive(!chinese);
    for (const Ref<StyledText>& label : {mLblCnTitle, mLblCnTip}) label->SetActive(chinese);
    for (const Ref<StyledText>& label : mLblCnInfo) label->SetActive(chinese);
}

void JpLawView::ShowChinaLaw() {
    SetChinese(true);
    mLblCnTitle->SetText("健康忠告");
    mLblCnTip->SetText(chineseNotice);
    static_assert(std::size(publication) == std::extent_v<decltype(mLblCnInfo)>);
    for (size_t i = 0; i < std::size(publication); ++i)
        mLblCnInfo[i]->SetText(publication[i].label + PrivateRuleContentConst::PublicationValue(publication[i].key));
}

// ---- documents ----

void JpLawConfirmDialog::OnBind(Binder& node) {
    node("mContent/CCNode/mLblTitle", mLblTitle);
    node("mContent/Scroll View/Viewport/Content/mLblLaw", mLblLaw);
    node("mContent/Scroll View/Viewport/Content/mLblLaw2", mLblLaw2);
    node("mContent/mToggle", mToggle);
    node("mContent/mLblConfirm", mLblConfirm);
    node("mContent/mBtnConfirm", mBtnConfirm, &JpLawConfirmDialog::OnConfirm);
}

void JpLawConfirmDialog::SetJapanLawView() {
    mAsksForConsent = true;
    // Whoever agrees to the terms and the rules about privacy ticks the box: "I agree."
    mLblTitle->SetText(
        "以下の利用規約及びプライバシーポリシー内容をご確認の上、同意される場合はチェックボックスにチェックを入れて「確"
        "定」ボタン"
        "を押してください。");
    mLblConfirm->SetText("上記の内容に同意します。");
    mLblLaw->SetText(PrivateRuleContentConst::JapanRuleContent());
    mBtnConfirm->SetButtonText(Lang::GetString(Lang::Confirm));
    mToggle->SetChecked(false);
}

void JpLawConfirmDialog::SetOppoChannelLawView(GameHelpSpec::EnumAgreementAndPrivate type) {
    using Document = GameHelpSpec::EnumAgreementAndPrivate;
    const std::string publisher = PrivateRuleContentConst::PublicationValue("operator");
    mAsksForConsent = false;
    mToggle->SetActive(false);
    mLblConfirm->SetText("");
    mBtnConfirm->SetButtonText("确定");
    switch (type) {
        case Document::Child:
            mLblTitle->SetText("儿童隐私保护指引");
            mLblLaw->SetText(PrivateRuleContentConst::ChildRuleContent());
            mLblLaw2->SetText("");
            break;
        case Document::Private:
            mLblTitle->SetText("《" + publisher + "个人信息保护政策》");
            mLblLaw->SetText(PrivateRuleContentConst::PrivacyRuleContent());
            mLblLaw2->SetText("");
            break;
        case Document::Agreemnet:
            mLblTitle->SetText("《" + publisher + "用户服务协议》");
            mLblLaw->SetText(PrivateRuleContentConst::AgreementRuleContent1());
            mLblLaw2->SetText(PrivateRuleContentConst::AgreementRuleContent2());
            break;
    }
}

void JpLawConfirmDialog::OnConfirm() {
    if (!mAsksForConsent) return CloseContainer();
    if (!mToggle->IsChecked()) return ToastOf("notice6");  // "Please tick the box to agree first."
    Systems().JpLaw()->RefreshJpLawConfirmFlag();
    ConfirmCallBack();
    CloseContainer();
}

// ---- the player's age ----

void JpTeenConfirmDialog::OnBind(Binder& node) {
    node("mContent/CCNode/mLblTitle", mLblTitle)("mContent/CCStackPanel/mLblTips", mLblTips);
    for (int band = 0; band < bands; ++band) {
        node(Format("mContent/CCStackPanel/m_node{0}/mLblTips{0}", band + 1), mLblBands[band]);
        node(Format("mContent/CCStackPanel/m_node{0}/mToggle{0}", band + 1), mToggles[band]);
    }
    node("mContent/mBtnConfirm", mBtnConfirm, &JpTeenConfirmDialog::OnConfirm);
}

void JpTeenConfirmDialog::OnInitializeComponent() {
    // Minors need their parents' consent to pay, and have a monthly limit: he is to choose his age.
    mLblTitle->SetText("年齢確認　課金に際しての注意事項");
    mLblTips->SetText(
        "20歳未満の方はアプリ課金に保護者の方の同意が必要です。\n年齢によって課金できる金額が決められています。\n"
        "ご自身の年齢を選んでください。");
    mBtnConfirm->SetButtonText(Lang::GetString(Lang::Confirm));
    for (int band = 0; band < bands; ++band) {
        mLblBands[band]->SetText(ageBands[band].text);
        mToggles[band]->SetChecked(band == mChosenBand);
        mToggles[band]->Changed.AddListener({this, [this, band](bool isOn) { OnBand(band, isOn); }});
    }
}

// The chosen one can't be switched off, only another one on.
void JpTeenConfirmDialog::OnBand(int band, bool isOn) {
    if (isOn) mChosenBand = band;
    for (int each = 0; each < bands; ++each) mToggles[each]->SetChecked(each == mChosenBand);
}

void JpTeenConfirmDialog::OnConfirm() {
    // To the server, the "age" is the number of its band, from 1.
    const int32_t age = mChosenBand + 1;
    Command("japan.teen.shield.law").PutInt("age", age).Waiting().Send({this, &JpTeenConfirmDialog::OnReply});
}

void JpTeenConfirmDialog::OnReply() {
    JpLawSystem& law = *Systems().JpLaw();
    law.mJpTeenConfirmSwitch = false;
    law.mJpLimitMoney = ageBands[mChosenBand].limit;
    CloseContainer();
}

// ---- paid and free gold ----

void JapanGoldView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("gold_history_01"));  // "Gold Balance"
}

void JapanGoldView::OnBind(Binder& node) {
    node("mNodeMain/mLabelPay", mLabelPay);
    node("mNodeMain/mLabelFree", mLabelFree);
    node("mNodeMain/mLabelDes", mLabelDes);
}

// "Paid gold is spent first."
void JapanGoldView::OnInitializeComponent() { mLabelDes->SetText(Lang::GetString("gold_history_04")); }

void JapanGoldView::OnShow() {
    UIActionBarBaseView::OnShow();
    auto onReply = [this](const SFSObject& reply) {
        auto show = [&](const char* key, const char* name, const Ref<StyledText>& label) {
            if (SFSValue gold = reply.GetData(key))
                label->SetText(Format("{0}: {1}", Lang::GetString(name), gold.ToLong()));
        };
        show("paid_gold", "gold_history_02", mLabelPay);   // "Paid gold"
        show("free_gold", "gold_history_03", mLabelFree);  // "Free gold"
    };
    Command("two.forms.gold.count.get").Send({this, onReply});
}

// ---- legal links ----

void UIJapanLaw::OnBind(Binder& node) {
    node("Button", &UIJapanLaw::OnClick);
    node("Text", mText);
}

void UIJapanLaw::OnInitializeComponent() {
    mText->SetText(Format("[link]{0}[/link]   [link]{1}[/link]", JapanLanguage::japan11, JapanLanguage::japan12));
}

bool UIJapanLaw::Condition() {
    Ptr<PlayerSystem> player = Systems().Player();
    return player != nullptr && player->DataConfig.Switch.ItemSwitch.JapaneseLawSwitch == 1 &&
           PublishHelper::IsJapanChannel() && LocalizationService::Instance().IsJapanese();
}
