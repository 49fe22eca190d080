// The alliance's settings: a heading for each that the player may change. One at a time is unfolded.

#include "alliance/views/AllianceViewParts.h"

namespace {

// A heading and, where its setting has one, the panel that unfolds beside it. Headings don't call
// each other: each watches the same property and folds or unfolds itself.
class AllianceUpdateInfoTitlePanel : public UIItem {
public:
    void InitData(const AllianceSettingInfo& info, const ReactiveProperty<EnumAllianceSetting>& openSetting) {
        mSetting = info.SettingType;
        mOpenSetting = openSetting;
        Alliances::ShowIcon(mIcon, info.Icon);
        mTitle->SetText(Lang::GetString(info.TitleKey));
        mPanel = Alliances::MakeSettingPanel(mSetting);
        // Placed under the heading's parent, so the panel is a sibling of the heading and not part
        // of it. mPanel may stay null.
        if (mPanel) Container()->AddSubItemInstanceToNode(mPanel, Root()->Parent());
        // Comes last, because subscribing calls ShowIfOpen at once, and that reads mSetting and
        // mPanel.
        mOpenSetting.Subscribe({this, &AllianceUpdateInfoTitlePanel::ShowIfOpen}).AddTo(Disposables());
    }

private:
    void OnBind(Binder& node) override {
        node("", &AllianceUpdateInfoTitlePanel::OnClick)("Icon", mIcon)("Text", mTitle)("Arrow", mArrow);
    }

    void OnClick() {
        // The notice doesn't unfold. Its tap opens another view and leaves the open heading as it
        // is.
        if (mSetting == EnumAllianceSetting::Notice) return Alliances::System().ShowAllianceAuthorityView();
        // A tap on the open heading sets None, which folds it. A tap on a folded one replaces the
        // value, so the heading that was open folds in the same step.
        mOpenSetting.SetValue(mOpenSetting.Value() == mSetting ? EnumAllianceSetting::None : mSetting);
    }

    void ShowIfOpen(EnumAllianceSetting open) {
        Alliances::TurnArrow(mArrow, open == mSetting);
        if (mPanel) mPanel->SetActive(open == mSetting);
    }

    EnumAllianceSetting mSetting{};
    ReactiveProperty<EnumAllianceSetting> mOpenSetting;  // shared by all headings
    Ref<UIItem> mPanel;
    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mTitle;
    Ref<Node> mArrow;
};

class AllianceChangeCorpsInfoView : public UIActionBarBaseView {
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(115250));  // "Alliance Settings"
    }
    void OnBind(Binder& node) override { node("CenterNode/Viewport/Content", mContent); }

    void OnInitializeComponent() override {
        // Headings keep copies of this local property, and the page relies on those copies sharing
        // one value. It starts as None, so the page opens with everything folded.
        const ReactiveProperty openSetting(EnumAllianceSetting::None);
        for (const AllianceSettingInfo& info : Alliances::System().Setting.GetSettingList())
            AddSubitemToNode<AllianceUpdateInfoTitlePanel>(mContent)->InitData(info, openSetting);
    }

    Ref<Node> mContent;
};

}  // namespace

void AllianceSystem::ShowAllianceSettingView() { Alliances::OpenView<AllianceChangeCorpsInfoView>(); }
