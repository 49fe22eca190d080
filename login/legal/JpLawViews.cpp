/*
 * Shows the start notice, the dialogs for terms and age, the gold balance and the legal links. The
 * views fill their labels themselves, except JpLawConfirmDialog, whose opener must call one of its
 * two Set methods to choose between consent and mere reading. Answers go to JpLawSystem: accepted
 * terms are stored there, and the chosen age is sent from there to the server. The tables of age
 * bands and publication lines are matched to their labels by position.
 */
#include "login/legal/JpLawViews.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PublishHelper.h"
#include "engine/time/Timer.h"
#include "login/LoginSystem.h"
#include "login/legal/JapanLanguage.h"
#include "login/legal/JpLawSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "settings/PrivateRules.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/UIRichText.h"
#include "ui/style/StyledButton.h"

namespace {

constexpr double noticeSeconds = 3;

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
// The order matters: the row's index plus 1 is the band sent to the server. A row added or removed
// needs the same change to bands in JpTeenConfirmDialog, whose default is the last row. The limit
// of -1 lifts the check, since CheckLimitMoney refuses only while the limit is above 0.
constexpr AgeBand ageBands[] = {
    // under 16, 16 to 19, 20 and older
    {"16歳未満（一か月5,000円まで）", 5000},
    {"16歳~19歳（一か月20,000円まで）", 20000},
    {"20歳以上（制限なし）", -1},
};

}  // namespace

// ---- the notice at the start ----

void JpLawView::OnBind(Binder& node) {
    node("mLbl", mNotice)("mLblCnTitle", mChineseTitle)("mLblCnTip", mChineseNotice);
    for (size_t i = 0; i < std::size(mPublication); ++i) node(Format("mLblCnInfo{0}", i + 1), mPublication[i]);
}

void JpLawView::OnInitializeComponent() {
    // Both notices share this view, so the Chinese labels are hidden first. ShowChinaLaw has to
    // come after this, or its choice of labels is undone here.
    SetChinese(false);
    mNotice->SetText(japaneseNotice);
    const auto goOn = [this] {
        Close();
        Systems().Login()->ShowLoading();
    };
    Timer::After(noticeSeconds, {this, goOn}).AddTo(Disposables());
}

void JpLawView::SetChinese(bool chinese) {
    mNotice->SetActive(!chinese);
    for (const Ref<StyledText>& label : {mChineseTitle, mChineseNotice}) label->SetActive(chinese);
    for (const Ref<StyledText>& label : mPublication) label->SetActive(chinese);
}

// The timer from OnInitializeComponent is left alone, so this notice also gives way to the loading
// window.
void JpLawView::ShowChinaLaw() {
    SetChinese(true);
    mChineseTitle->SetText("健康忠告");  // advice for your health
    mChineseNotice->SetText(chineseNotice);
    // The loop below runs over the table but writes to the labels. A seventh line without a
    // seventh label fails to build instead of writing past the array.
    static_assert(std::size(publication) == std::extent_v<decltype(mPublication)>);
    for (size_t i = 0; i < std::size(publication); ++i)
        mPublication[i]->SetText(publication[i].label + PrivateRuleContentConst::PublicationValue(publication[i].key));
}

// ---- documents ----

void JpLawConfirmDialog::OnBind(Binder& node) {
    node("mContent/CCNode/mLblTitle", mTitle);
    node("mContent/Scroll View/Viewport/Content/mLblLaw", mLaw);
    node("mContent/Scroll View/Viewport/Content/mLblLaw2", mLawRest);
    node("mContent/mToggle", mToggle);
    node("mContent/mLblConfirm", mConsent);
    node("mContent/mBtnConfirm", mConfirmButton, &JpLawConfirmDialog::OnConfirm);
}

void JpLawConfirmDialog::SetJapanLawView() {
    // Makes OnConfirm insist on the tick and store the consent. The flag starts as false, which
    // would let the button close the dialog with nothing accepted.
    mAsksForConsent = true;
    // Whoever agrees to the terms and the rules about privacy ticks the box: "I agree."
    mTitle->SetText(
        "以下の利用規約及びプライバシーポリシー内容をご確認の上、同意される場合はチェックボックスにチェックを入れて「確"
        "定」ボタン"
        "を押してください。");
    mConsent->SetText("上記の内容に同意します。");
    mLaw->SetText(PrivateRuleContentConst::JapanRuleContent());
    mConfirmButton->SetButtonText(Lang::GetString(Lang::Confirm));
    mToggle->SetChecked(false);
}

// Turns the dialog into a page to read: the toggle is hidden, the button only closes it, and
// ConfirmCallBack isn't called.
void JpLawConfirmDialog::SetOppoChannelLawView(GameHelpSpec::EnumAgreementAndPrivate type) {
    using Document = GameHelpSpec::EnumAgreementAndPrivate;
    const std::string publisher = PrivateRuleContentConst::PublicationValue("operator");
    mAsksForConsent = false;
    mToggle->SetActive(false);
    mConsent->SetText("");
    mConfirmButton->SetButtonText("确定");  // OK
    switch (type) {
        case Document::Child:
            mTitle->SetText("儿童隐私保护指引");  // how children's privacy is protected
            mLaw->SetText(PrivateRuleContentConst::ChildRuleContent());
            // Only the terms of use fill the second label. The other documents empty it, so that
            // nothing of the terms stays below them if the dialog is used again.
            mLawRest->SetText("");
            break;
        case Document::Private:
            mTitle->SetText("《" + publisher + "个人信息保护政策》");  // the privacy policy
            mLaw->SetText(PrivateRuleContentConst::PrivacyRuleContent());
            mLawRest->SetText("");
            break;
        case Document::Agreemnet:
            mTitle->SetText("《" + publisher + "用户服务协议》");  // the terms of use
            mLaw->SetText(PrivateRuleContentConst::AgreementRuleContent1());
            mLawRest->SetText(PrivateRuleContentConst::AgreementRuleContent2());
            break;
    }
}

void JpLawConfirmDialog::OnConfirm() {
    if (!mAsksForConsent) return CloseContainer();
    if (!mToggle->IsChecked()) return ToastOf("notice6");  // "Please tick the box to agree first."
    // The consent is stored before the callback runs, so whoever it wakes already finds
    // NeedShowJpLawConfirmDialog false.
    Systems().JpLaw()->RefreshJpLawConfirmFlag();
    ConfirmCallBack();
    CloseContainer();
}

// ---- the player's age ----

void JpTeenConfirmDialog::OnBind(Binder& node) {
    node("mContent/CCNode/mLblTitle", mTitle)("mContent/CCStackPanel/mLblTips", mTip);
    for (int32_t band = 0; band < bands; ++band) {
        node(Format("mContent/CCStackPanel/m_node{0}/mLblTips{0}", band + 1), mAgeBands[band]);
        node(Format("mContent/CCStackPanel/m_node{0}/mToggle{0}", band + 1), mToggles[band]);
    }
    node("mContent/mBtnConfirm", mConfirmButton, &JpTeenConfirmDialog::OnConfirm);
}

void JpTeenConfirmDialog::OnInitializeComponent() {
    // Minors need their parents' consent to pay, and have a monthly limit: he is to choose his age.
    mTitle->SetText("年齢確認　課金に際しての注意事項");
    mTip->SetText(
        "20歳未満の方はアプリ課金に保護者の方の同意が必要です。\n年齢によって課金できる金額が決められています。\n"
        "ご自身の年齢を選んでください。");
    mConfirmButton->SetButtonText(Lang::GetString(Lang::Confirm));
    for (int32_t band = 0; band < bands; ++band) {
        mAgeBands[band]->SetText(ageBands[band].text);
        mToggles[band]->SetChecked(band == mChosenBand);
        mToggles[band]->Changed.AddListener({this, [this, band](bool isOn) { OnBand(band, isOn); }});
    }
}

// The chosen one can't be switched off, only another one on.
void JpTeenConfirmDialog::OnBand(int32_t band, bool isOn) {
    // Say band 2 is chosen and 0 is switched on: mChosenBand becomes 0 and the loop switches 2
    // off. Switching 0 off then leaves mChosenBand alone, and the loop switches 0 on again. The
    // field is set before the loop, so a call that comes back from SetChecked works out the same
    // states.
    if (isOn) mChosenBand = band;
    for (int32_t each = 0; each < bands; ++each) mToggles[each]->SetChecked(each == mChosenBand);
}

void JpTeenConfirmDialog::OnConfirm() {
    // Index 2 goes out as band 3 with the limit of -1. The dialog is closed from the reply, not
    // from the click.
    Systems().JpLaw()->SendAge(mChosenBand + 1, ageBands[mChosenBand].limit,
                               {this, &JpTeenConfirmDialog::CloseContainer});
}

// ---- paid and free gold ----

void JapanGoldView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("gold_history_01"));  // "Gold balance"
}

void JapanGoldView::OnBind(Binder& node) {
    node("mNodeMain/mLabelPay", mPaidGold);
    node("mNodeMain/mLabelFree", mFreeGold);
    node("mNodeMain/mLabelDes", mDescription);
}

// "Gold that you buy and gold that you are given..."
void JapanGoldView::OnInitializeComponent() { mDescription->SetText(Lang::GetString("gold_history_04")); }

// The amounts are asked for anew each time the view is shown, and the labels keep their old text
// until the reply comes.
void JapanGoldView::OnShow() {
    UIActionBarBaseView::OnShow();
    auto onReply = [this](const SFSObject& reply) {
        auto show = [&](const char* key, const char* name, const Ref<StyledText>& label) {
            if (SFSValue gold = reply.GetData(key))
                label->SetText(Format("{0}: {1}", Lang::GetString(name), gold.ToLong()));
        };
        show("paid_gold", "gold_history_02", mPaidGold);  // "Paid gold"
        show("free_gold", "gold_history_03", mFreeGold);  // "Free gold"
    };
    Systems().JpLaw()->RequestGold({this, onReply});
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
    // Before there is a player there are no switches to read, so the links stay hidden. Afterwards
    // the switch, the channel and the language must all agree.
    Ptr<PlayerSystem> player = Systems().Player();
    return player != nullptr && player->DataConfig.Switch.ItemSwitch.JapaneseLawSwitch == 1 &&
           PublishHelper::IsJapanChannel() && LocalizationService::Instance().IsJapanese();
}
