/*
 * Declares the board, which keeps its own copy of the notices and a position in them. The nodes
 * are bound once and filled anew for each notice.
 */
#pragma once
// The board of announcements, one after the other.

#include "activities/framework/NoticeController.h"
#include "ui/alerts/UIAlertBody.h"

class GuideHand;
class Toggle;

class NoticeView : public UIAlertBody {
public:
    explicit NoticeView(std::vector<NoticeViewModel> models);
    static void Open(const std::vector<NoticeViewModel>& models);

private:
    // The nodes of one heading with its text; a notice with fewer sections leaves the rest hidden.
    struct Section {
        Ref<Node> node;
        Ref<StyledText> title;
        Ref<UIRichText> text;
    };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowNext();
    void ShowNotice(const NoticeViewModel& notice);
    void ShowPicture(const std::string& name);
    void ShowTexts(const NoticeViewModel& notice);
    void ShowFaqButton(bool isShown);
    void SetLabelContent(UIRichText& label, const std::string& contents);
    void OnFaq();
    void OnMail();

    const std::vector<NoticeViewModel> mModels;
    // One past the notice on show, so OnMail has to subtract 1.
    size_t mNextNotice = 0;
    Ref<StyledText> mTitle;
    Ref<UIHotImage> mPicture;
    Ref<UIRichText> mText;
    Section mSections[2];
    Ref<Node> mContent, mFaqButton, mMailButton;
    Ref<Toggle> mToggle;
    // Null until a notice first needs the FAQ button.
    Ref<GuideHand> mHand;
};
