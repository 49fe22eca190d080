/*
 * Loads the legal documents that ship with the client and runs the two dialogs that ask for
 * consent. One dialog wants two ticks; the other shows a notice chosen by build, by region and by
 * whether the rules have changed. Links in both go to OpenDocument, which knows them only by
 * number, so the order of links in a text matters. What follows an answer is left to callbacks
 * that the creator of the dialog sets.
 */
#include "settings/PrivateRules.h"

#include <map>

#include "app/localization/Lang.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/resources/ResourceLoader.h"
#include "assets/resources/SpecialDirectories.h"
#include "engine/core/Slot.h"
#include "engine/data/JsonValue.h"
#include "login/session/SessionSystem.h"
#include "net/NetConfig.h"
#include "net/NetSystem.h"
#include "ui/controls/TickBox.h"
#include "ui/core/UIManager.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/richtext/Links.h"
#include "ui/richtext/UIRichText.h"
#include "ui/style/StyledText.h"

namespace {

// The texts by file name, each filled in by Document when it is first asked for.
Slot<std::map<std::string, std::string>> documents;

std::string Document(const std::string& name) {
    // A reference into the map, so the assignment below also keeps the text for later calls. Empty
    // means not loaded: if the file can't be opened the result is empty, and the next call tries
    // again.
    std::string& text = (*documents)[name];
    if (!text.empty()) return text;
    const Ref<Stream> file =
        ResourceLoader::OpenInternalResourceStream(LocalSpecialDirectorySpec::DataFolder + ("Rules/" + name));
    if (file) text = file->ReadToEnd();
    return text;
}

std::string GreenLink(const std::string& caption) { return "[color=ff9dff98]" + AsPlainLink(caption) + "[/color]"; }
// Only the opening tag goes through Format. The text is added afterwards, so braces in it are not
// taken for places to fill.
std::string Colored(const char* color, const std::string& text) {
    return Format("[color={0}]", color) + text + "[/color]";
}

// Links are numbered by their order in the text: the terms, the privacy policy, a store's own policy, and ours again.
void OpenDocument(const std::string& link) {
    using Document = GameHelpSpec::EnumAgreementAndPrivate;
    // Numbers start at "0": the terms are "0", the policy "1", the store's "2" and the policy
    // again "3", in the order in which SetContent passes them. A notice that named them in another
    // order would open the wrong document.
    const bool isStorePolicy = link == "2" && PublishHelper::IsKEL_Android_XiaoMi_CN();
    if (isStorePolicy) return PlatformHelper::OpenURL(NetConfig::Instance().LegalPages.XiaoMi);
    // Whatever is neither of these two numbers opens the terms.
    const bool isPrivacyPolicy = link == "1" || link == "3";
    GameHelpSpec::ShowAgreementAndPrivate(isPrivacyPolicy ? Document::Private : Document::Agreemnet);
}

// ---- notices of the Chinese builds: {0} the terms, {1} the privacy policy, {2} the store's, {3} the policy again ----

struct Notice {
    // A plain function pointer, so the table can hold functions of PublishHelper next to lambdas,
    // as long as these capture nothing.
    bool (*isForThisBuild)();
    const char *first, *update;  // without an update, the first one is shown again
};
// The first that is for this build counts. The last one is for all.
const Notice notices[] = {
    {[] { return !PublishHelper::IsKEL_ThirdChannel_Android_CN(); },
     "欢迎您进入游戏！请您在游戏前仔细阅读{0}和{1}"
     "。我们会按照上述文件收集、使用和保护您的个人信息。点击“同意”即表示您已"
     "阅读并同意上述文件。",
     "我们更新了{0}和{1}。请您仔细阅读更新后的内容。点击“同意”即表示您已阅读并同意更新后的文件。"},
    {&PublishHelper::IsKEL_Android_BaiDu_CN,
     "欢迎您进入游戏！请您在游戏前仔细阅读{0}和{1}"
     "。本渠道的SDK会申请位置权限，用于登录和支付的安全验证。点击“同意”即表示"
     "您已阅读并同意上述文件。",
     "我们更新了{0}和{1}"
     "。本渠道的SDK会申请位置权限，用于登录和支付的安全验证。点击“同意”即表示您已阅读并同意更新后的文件。"},
    {&PublishHelper::IsKEL_Android_XiaoMi_CN,
     "欢迎您进入游戏！请您在游戏前仔细阅读{0}和{1}。本渠道的登录、支付和实名认证由小米游戏服务SDK提供，请同时阅读{2}"
     "。我们"
     "对个人信息的处理以{3}为准。点击“同意”即表示您已阅读并同意上述文件。",
     nullptr},
    {[] { return true; },
     "欢迎您进入游戏！请您在游戏前仔细阅读{0}和{1}"
     "。本渠道的账号注册、实名认证和支付适用渠道自己的协议。点击“同意”即表示您"
     "已阅读并同意上述文件。",
     "我们更新了{0}和{1}"
     "。本渠道的账号注册、实名认证和支付适用渠道自己的协议。点击“同意”即表示您已阅读并同意更新后的文件。"},
};

std::string CnNotice(bool isUpdate) {
    // The result is used without a check, which is right only because the last notice accepts
    // every build. That one has to stay at the end: a notice behind it would never be reached.
    const Notice& notice = *std::ranges::find_if(notices, [](const Notice& each) { return each.isForThisBuild(); });
    // The pointer is tested as well as the flag, because a std::string can't be made from a null
    // pointer.
    return isUpdate && notice.update ? notice.update : notice.first;
}

std::string GlobalNotice(bool isUpdate) {
    const bool isEuropean = User().IsEO;
    // The key is made of two halves: a European player whose rules have changed gets
    // "european_union_old_user".
    return Lang::GetString(std::string(isEuropean ? "european_union_" : "not_european_union_") +
                           (isUpdate ? "old_user" : "new_user"));
}

void ReportChoice(const char* choice) {
    // Without a NetSystem the report is dropped, and the player's choice goes on all the same.
    if (Ptr<NetSystem> net = Systems().Net(); net != nullptr)
        net->SendClientDebugCommand({{"PrivateRuleDialogCN_Status", choice}});
}

}  // namespace

std::string PrivateRuleContentConst::AgreementRuleContent1() { return Document("AgreementRuleContent1"); }
std::string PrivateRuleContentConst::AgreementRuleContent2() { return Document("AgreementRuleContent2"); }
std::string PrivateRuleContentConst::PrivacyRuleContent() { return Document("PrivacyRuleContent"); }
std::string PrivateRuleContentConst::ChildRuleContent() { return Document("ChildRuleContent"); }
std::string PrivateRuleContentConst::JapanRuleContent() { return Document("JapanRuleContent"); }
std::string PrivateRuleContentConst::PublicationValue(const std::string& key) {
    // Only the text is kept between calls; it is parsed again for each key.
    return JsonValue::Parse(Document("Publication.json"))[key].ToText();
}

// ---- the dialog with two boxes ----

void PrivateRuleConfirmDialog::OnBind(Binder& node) {
    node("txt_Title", mTitle);
    node("mLblConent", mContent);
    // Index 0 is the use of his data and 1 the documents. The same index runs through mBoxes,
    // mTexts and mIsTicked.
    node("mNodeClick1", [this] { ToggleBox(0); });
    node("mNodeClick1/mSpr1", mBoxes[0]);
    node("mNodeClick1/mLblText1", mTexts[0]);
    node("mNodeClick2", [this] { ToggleBox(1); });
    node("mNodeClick2/mSpr2", mBoxes[1]);
    node("mNodeClick2/mLblText2", mTexts[1]);
    node("mBtn", &PrivateRuleConfirmDialog::OnBtnConfirmClick);
    node("mBtn/Text", mButtonText);
}

void PrivateRuleConfirmDialog::OnInitializeComponent() {
    mTitle->SetText(Lang::GetString("rts_name_99629"));  // "Your privacy"
    mButtonText->SetText(Lang::GetString("notice5"));    // "Accept"
    mContent->SetText(Lang::GetString("notice2"));       // "We need your consent before you play."
    // "I have read and accept the {0} and the {1}.", "Terms of Service"
    const std::string acceptsDocuments = Lang::GetString("notice4", AsPlainLink(Lang::GetString("4100008")),
                                                         AsPlainLink(Lang::GetString(Lang::PrivacyPolicy)));
    mTexts[0]->SetText(
        Colored("ffb1ffae", Lang::GetString("notice3")));  // "I allow the game to use my data so that..."
    mTexts[1]->SetText(Colored("ffb1ffae", acceptsDocuments));
    // Only the second text has links. The terms come first and the policy second, as OpenDocument
    // expects.
    mTexts[1]->OnLinkClick = &OpenDocument;
}

// mIsTicked is what the confirm button looks at, and the picture follows it. Both start unticked,
// so consent takes a touch on each.
void PrivateRuleConfirmDialog::ToggleBox(int box) {
    mIsTicked[box] = !mIsTicked[box];
    ShowTick(mBoxes[box], mIsTicked[box]);
}

void PrivateRuleConfirmDialog::OnBtnConfirmClick() {
    // One tick is not enough: the alert appears, the dialog stays open and the callback isn't run.
    if (!mIsTicked[0] || !mIsTicked[1]) {
        // "Please tick the box to agree first."
        UIManager::CreateConfirmAlert(Lang::GetString("notice6"), nullptr, "", {ViewLayer::Notice});
        return;
    }
    // Run before closing, as the callback is a member of the dialog that is about to be closed.
    ConfirmCallBack();
    CloseContainer();
}

// ---- the dialog with a notice ----

void PrivateRuleConfirmDialogCN::OnBind(Binder& node) {
    node("txt_Title", mTitle);
    node("mLblConent", mContent);
    node("mBtnCancle", &PrivateRuleConfirmDialogCN::OnBtnCancleClick);
    node("mBtnConfirm", &PrivateRuleConfirmDialogCN::OnBtnConfirmClick);
}

void PrivateRuleConfirmDialogCN::OnInitializeComponent() {
    mTitle->SetText(Lang::GetString("107527"));  // "Notice"
    // Set once, while SetContent changes only the text, so links work in whichever notice is
    // shown.
    mContent->OnLinkClick = &OpenDocument;
}

// Whoever opens the dialog has to call this, since OnInitializeComponent fills in only the title.
void PrivateRuleConfirmDialogCN::SetContent(bool isCn, bool isUpdate) {
    const std::string terms = GreenLink(Lang::GetString("165732")),  // "Terms of Service"
        privacy = GreenLink(Lang::GetString(Lang::PrivacyPolicy));
    const std::string store = GreenLink("《小米游戏服务隐私政策》");
    // All four links are passed to each notice, and a notice takes those it has places for. The
    // colour goes round the finished text, outside the links' own.
    mContent->SetText(Colored(
        "ff7e9e7e", Format(isCn ? CnNotice(isUpdate) : GlobalNotice(isUpdate), terms, privacy, store, privacy)));
}

void PrivateRuleConfirmDialogCN::OnBtnCancleClick() {
    // Reported before the callback, so the choice is sent whatever the callback does next.
    ReportChoice("Click_Cancle_Btn");
    CancelCallBack();
}

void PrivateRuleConfirmDialogCN::OnBtnConfirmClick() {
    ReportChoice("Click_Confirm_Btn");
    ConfirmCallBack();
    CloseContainer();
}
