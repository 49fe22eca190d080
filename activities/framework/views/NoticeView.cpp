#include "activities/framework/views/NoticeView.h"

#include "app/localization/LocalizationService.h"
#include "app/platform/PlatformHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "engine/text/Parse.h"
#include "social/mail/MailSystem.h"
#include "ui/ViewParts.h"
#include "ui/cells/GuideHand.h"
#include "worldmap/core/WorldMapSystem.h"

// ---- texts ----

namespace {
std::string AsLink(std::string_view words) {
    return Format("[u][color=ff73FFF3][link bg=ff73FFF3 bg_click=00000000]{0}[/link][/color][/u]", words);
}
}  // namespace

NoticeText::NoticeText(std::string_view contents) {
    if (!LinkPages(contents) && !LinkPlace(contents)) Markup = contents;
    Markup = "[color=ffF8F0D0]" + Markup + "[/color]\n";
}

// <a href="address">words</a>
bool NoticeText::LinkPages(std::string_view text) {
    constexpr std::string_view opening = "<a href=\"", middle = "\">", closing = "</a>";
    for (size_t start; (start = text.find(opening)) != text.npos;) {
        const size_t url = start + opening.size(), urlEnd = text.find(middle, url);
        const size_t end = urlEnd == text.npos ? text.npos : text.find(closing, urlEnd);
        if (end == text.npos) break;
        const size_t words = urlEnd + middle.size();
        Urls.emplace_back(text.substr(url, urlEnd - url));
        Markup.append(text.substr(0, start)).append(AsLink(text.substr(words, end - words)));
        text.remove_prefix(end + closing.size());
    }
    if (!Urls.empty()) Markup += text;
    return !Urls.empty();
}

// The first [512:640].
bool NoticeText::LinkPlace(std::string_view text) {
    for (size_t start = text.find('['); start != text.npos; start = text.find('[', start + 1)) {
        const size_t end = text.find(']', start), colon = text.find(':', start);
        if (end == text.npos || colon > end) continue;
        const auto x = ParseNumber<int32_t>(text.substr(start + 1, colon - start - 1));
        const auto y = ParseNumber<int32_t>(text.substr(colon + 1, end - colon - 1));
        if (!x || !y) continue;
        Place = {*x, *y};
        Markup.append(text.substr(0, start)).append(AsLink(Format("{0}:{1}", *x, *y))).append(text.substr(end + 1));
        return true;
    }
    return false;
}

// ---- the board ----

NoticeView::NoticeView(std::vector<NoticeViewModel> models) : mModels(std::move(models)) { SetAsset("activity"); }
NoticeView::~NoticeView() = default;

void NoticeView::Open(const std::vector<NoticeViewModel>& models) {
    if (models.empty()) return;
    const auto view = Make<NoticeView>(models);
    OpenAlert(view);
    view->Alert()->SetClickBGClose(true);
}

void NoticeView::OnBind(Binder& node) {
    node("Banner/mPicture", mPicture);
    node("mLblTitle", mLblTitle);
    node("Texts/Viewport/Content", mContent);
    node("Texts/Viewport/Content/mLabelContent", mLabelContent);
    for (int i = 0; i < 2; ++i) {
        const std::string path = Format("Texts/Viewport/Content/Section{0}", i + 1);
        node(path, mSections[i].node)(path + "/Heading/Text", mSections[i].title)(path + "/Text", mSections[i].text);
    }
    node("Texts/mBtnFaq", mBtnFaq, &NoticeView::OnFaq);
    node("mToggle", mToggle);
    node("Bottom/mBtnMail", mBtnMail, &NoticeView::OnMail);
    node("Bottom/mBtnNext", &NoticeView::ShowNext);
}

void NoticeView::OnInitializeComponent() {
    mToggle->SetChecked(NoticeController::IsHiddenToday());
    mToggle->Changed.AddListener(&NoticeController::SetHiddenToday);
    if (LocalizationService::Instance().IsArabic())
        for (const Section& section : mSections) section.text->SetAnchor(TextAnchor::UpperRight);
    ShowNext();
}

void NoticeView::ShowNext() {
    if (Page >= mModels.size()) return CloseAlert();
    const NoticeViewModel& notice = mModels[Page++];
    mLblTitle->SetText(notice.Title);
    mLblTitle->GetNode()->SetActive(!notice.Title.empty());
    mPicture->SetOverrideSprite(nullptr);  // the last page's
    mPicture->SetHotImageId("");
    mPicture->GetNode()->SetActive(false);
    mPicture->OnLoadOKCallback = {this, [this] { mPicture->GetNode()->SetActive(true); }};
    mPicture->SetHotImageId(notice.BgName);

    const size_t sections = std::min(notice.SubTitle.size(), notice.SubContent.size());
    for (size_t i = 0; i < std::size(mSections); ++i) {
        mSections[i].node->SetActive(i < sections);
        if (i >= sections) continue;
        mSections[i].title->SetText(notice.SubTitle[i]);
        SetLabelContent(*mSections[i].text, notice.SubContent[i]);
    }
    const bool isFaq = sections == 0 && notice.Content == "FAQ";
    mLabelContent->GetNode()->SetActive(sections == 0 && !isFaq);
    if (sections == 0 && !isFaq) SetLabelContent(*mLabelContent, notice.Content);
    mBtnFaq->SetActive(isFaq);
    if (isFaq && !mHand) (mHand = AddSubitemToNode<GuideHand>(mBtnFaq))->SetDirection(-90, false);
    mBtnMail->SetActive(!notice.MailUid.empty());
    mContent->SetAnchoredPosition({});
}

void NoticeView::SetLabelContent(UIRichText& label, const std::string& contents) {
    const NoticeText text(contents);
    label.SetText(text.Markup);
    label.OnLinkClick = [text](const std::string& link) {
        if (text.Place) {
            UIManager::Instance().BackToUIMain();
            Systems().WorldMap()->EnterWorldWithCheck(text.Place->first, text.Place->second, true);
        } else if (const auto index = ParseNumber<int32_t>(link);
                   index && *index >= 0 && *index < std::ssize(text.Urls)) {
            PlatformHelper::OpenURL(text.Urls[*index]);
        }
    };
}

void NoticeView::OnFaq() {
    GameHelpSpec::ShowFaq();
    CloseAlert();
}

void NoticeView::OnMail() {
    const Ptr<MailSystem> mails = Systems().Mail();
    const Ref<Mail::MailInfoModel> mail = mails ? mails->DataProvider.GetMailByUid(mModels[Page - 1].MailUid) : nullptr;
    if (!mail) return UIManager::CreateToast(Lang::GetString("mail_toast_null"));
    UIManager::Instance().BackToUIMain();
    mails->ShowMailReadView(mail);
}
