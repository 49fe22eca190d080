// The editor of the alliance's announcement. A text that is still being reviewed can't be changed.

#include "alliance/views/AllianceViewParts.h"
#include "player/profile/ChangePlayerName.h"

namespace {

class AllianceEditAnnounceView : public UIAlertBody {
    void OnBind(Binder& node) override {
        // The alert closes through the callback and not at the tap, so the text he typed stays in
        // the field until then.
        node("InputField", mInput)("mBtnSave", mSaveButton, [this] {
            Alliances::System().AllianceMgr.UpdateAllianceAnnounce(mInput->GetText(),
                                                                   {this, &AllianceEditAnnounceView::CloseAlert});
        });
    }

    void OnInitializeComponent() override {
        // Done before the text is filled in, so that the field is ready for a long announcement.
        Alliances::AllowLongText(mInput);
        mInput->SetText(Alliances::Mine().Announce);
        // Runs only if the announcement is under review. Otherwise the button keeps the template's
        // text and can be tapped. The text can still be read and selected, as only saving is
        // blocked.
        const auto onUnderReview = [this] {
            mSaveButton->SetButtonText(Lang::GetString(4100006));  // "Being reviewed"
            mSaveButton->SetInteractable(false);
        };
        NickNamePanelCommand::WhenUnderReview(NickNamePanelCommand::ExamineType::enumTypeAllianceAnnounce,
                                              {this, onUnderReview});
    }

    Ref<InputField> mInput;
    Ref<StyledButton> mSaveButton;
};

}  // namespace

void AllianceSystem::ShowAllianceAnnounceEditorView() { OpenAlert<AllianceEditAnnounceView>(); }
