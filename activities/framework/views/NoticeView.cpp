/*
 * Shows a list of notices on one board, whose contents are replaced at each press of the next
 * button until the list ends and the board closes. ShowNext picks the notice and ShowNotice
 * spreads it over title, picture, texts and mail button. Everything that depends on the notice
 * must be set again there, hidden parts included, or something of the previous one would remain.
 * The FAQ, the mail and links in the texts lead away from the board.
 */
#include "activities/framework/views/NoticeView.h"

#include "app/localization/LocalizationService.h"
#include "app/specs/GameHelpSpec.h"
#include "login/session/SessionSystem.h"
#include "social/mail/MailDataController.h"
#include "social/mail/MailSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/GuideHand.h"
#include "ui/richtext/Links.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSystem.h"

NoticeView::NoticeView(std::vector<NoticeViewModel> models) : mModels(std::move(models)) {}

// An empty list opens nothing; otherwise the first ShowNext would close the board at once.
void NoticeView::Open(const std::vector<NoticeViewModel>& models) {
    if (models.empty()) return;
    const auto view = Make<NoticeView>(models);
    OpenAlert(view);
    view->Alert()->SetClickBGClose(true);
}

void NoticeView::OnBind(Binder& node) {
    node("Banner/mPicture", mPicture);
    node("mLblTitle", mTitle);
    node("Texts/Viewport/Content", mContent);
    node("Texts/Viewport/Content/mLabelContent", mText);
    for (size_t i = 0; i < std::size(mSections); ++i) {
        const std::string path = Format("Texts/Viewport/Content/Section{0}", i + 1);
        node(path, mSections[i].node)(path + "/Heading/Text", mSections[i].title)(path + "/Text", mSections[i].text);
    }
    node("Texts/mBtnFaq", mFaqButton, &NoticeView::OnFaq);
    node("mToggle", mToggle);
    node("Bottom/mBtnMail", mMailButton, &NoticeView::OnMail);
    node("Bottom/mBtnNext", &NoticeView::ShowNext);
}

// The box gets its stored state before the listener is added, so showing that state doesn't count
// as a change by the player. ShowNext then puts up the first notice.
void NoticeView::OnInitializeComponent() {
    mToggle->SetChecked(NoticeController::IsHiddenToday());
    mToggle->Changed.AddListener(&NoticeController::SetHiddenToday);
    if (LocalizationService::Instance().IsArabic())
        for (const auto& text : {mSections[0].text, mSections[1].text, mText}) text->SetAnchor(TextAnchor::UpperRight);
    ShowNext();
}

// With two notices, the call from OnInitializeComponent shows index 0, the first press index 1,
// and the second press finds mNextNotice at 2 and closes.
void NoticeView::ShowNext() {
    if (mNextNotice >= mModels.size()) return CloseAlert();
    ShowNotice(mModels[mNextNotice]);
    ++mNextNotice;
}

void NoticeView::ShowNotice(const NoticeViewModel& notice) {
    mTitle->SetText(notice.Title);
    mTitle->SetActive(!notice.Title.empty());
    ShowPicture(notice.BgName);
    ShowTexts(notice);
    mMailButton->SetActive(!notice.MailUid.empty());
    // Back to the start, as the last notice may have been scrolled.
    mContent->SetAnchoredPosition({});
}

void NoticeView::ShowPicture(const std::string& name) {
    mPicture->SetOverrideSprite(nullptr);  // the last notice's
    mPicture->SetHotImageId("");           // otherwise the same picture wouldn't be loaded again
    mPicture->SetActive(false);
    // Set before the name, so that a picture that is ready at once isn't missed. Until it has
    // loaded, the node stays hidden.
    mPicture->OnLoadOKCallback = {this, [this] { mPicture->SetActive(true); }};
    mPicture->SetHotImageId(name);
}

// A notice has sections, a plain text or only the word "FAQ", which stands for a button that leads there.
void NoticeView::ShowTexts(const NoticeViewModel& notice) {
    // Only complete pairs count: two headings with one text make one section.
    const size_t sections = std::min(notice.SubTitle.size(), notice.SubContent.size());
    for (size_t i = 0; i < std::size(mSections); ++i) {
        mSections[i].node->SetActive(i < sections);
        if (i >= sections) continue;
        mSections[i].title->SetText(notice.SubTitle[i]);
        SetLabelContent(*mSections[i].text, notice.SubContent[i]);
    }
    // Sections take precedence: if there is one, Content is ignored, even when it is "FAQ".
    const bool isFaq = sections == 0 && notice.Content == "FAQ";
    const bool isPlainText = sections == 0 && !isFaq;
    mText->SetActive(isPlainText);
    if (isPlainText) SetLabelContent(*mText, notice.Content);
    ShowFaqButton(isFaq);
}

// The hand is made once, at the first FAQ notice. It is a child of the button and so disappears
// and returns with it.
void NoticeView::ShowFaqButton(bool isShown) {
    mFaqButton->SetActive(isShown);
    if (!isShown || mHand) return;
    mHand = AddSubitemToNode<GuideHand>(mFaqButton);
    mHand->SetDirection(-90, /*flip=*/false);
}

// Tries links to pages first, then a place, and falls back to the contents as they are. The click
// handler keeps its own copy of `text`, because it outlives this call.
void NoticeView::SetLabelContent(UIRichText& label, const std::string& contents) {
    LinkedText text;
    if (!text.LinkPages(contents) && !text.LinkPlace(contents)) text.Markup = contents;
    label.SetText("[color=ffF8F0D0]" + text.Markup + "[/color]\n");  // the empty last line leaves room below
    label.OnLinkClick = [text](const std::string& link) {
        if (!text.Place) return text.OpenPage(link);
        UIManager::BackToUIMain();
        Systems().WorldMap()->NavigateController().EnterAndTap(User().CurrentServerId, *text.Place);
    };
}

void NoticeView::OnFaq() {
    GameHelpSpec::ShowFaq();
    CloseAlert();
}

// mNextNotice is already one past the notice on show, hence the - 1; it is at least 1 once the
// first notice is up. If the mail can't be found, a toast says so and the board stays.
void NoticeView::OnMail() {
    MailSystem& mails = *Systems().Mail();
    const Ref<Mail::MailInfoModel> mail = mails.DataProvider.GetMailByUid(mModels[mNextNotice - 1].MailUid);
    if (!mail) return ToastOf("mail_toast_null");
    // From here on only local variables are used, none of the view's members.
    UIManager::BackToUIMain();
    mails.DataController.MarkAsRead(mail);
    mails.ShowMailReadView(mail);
}
