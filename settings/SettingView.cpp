/*
 * Shows the settings as a table, above them the world time, and links to the legal pages. The rows
 * are made anew from GetSettingEntries whenever the view is shown, so entries that came or went in
 * the meantime are right when he returns. The links are written once, and a timer renews the clock
 * each second.
 */
#include "settings/SettingView.h"

#include "app/platform/PublishHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/types/GuideTarget.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/legal/JapanLanguage.h"
#include "settings/SettingEntries.h"
#include "ui/ViewParts.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/richtext/Links.h"

namespace {

class SettingCell : public UIItem {
public:
    void Binding(const SettingEntry& entry) {
        mClick = entry.ClickCallback;
        Root()->SetName(EnumText(entry.SettingEntryType));  // the tutorial tells them apart by that
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(entry.Icon));
        mName->SetText(entry.Name);
    }

private:
    void OnBind(Binder& node) override {
        // Reads mClick at the moment of the click, so a cell that is bound to another entry runs
        // the function of that one.
        node("", [this] { mClick(); });
        node("m_iconNode", mIcon)("m_itemName", mName);
    }
    void OnInitGuideObjIdentify() override { mGuide.AddIdentify(Root(), {Idientify_Index_Enum::Settingcell_3150400}); }

    void (*mClick)() = nullptr;
    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mName;
};

std::string NameOfTerms() {
    if (PublishHelper::IsKEL_CN_Channel()) return "用户协议";
    if (PublishHelper::IsJapanChannel()) return JapanLanguage::japan21;
    return Lang::GetString(4100008);  // "Terms of Service"
}

// Links without a name are numbered.
void OpenLegalPage(const std::string& link) {
    using Page = GameHelpSpec::EnumAgreementAndPrivate;
    const auto number = ParseNumber<int32_t>(link);
    // A link that isn't a number, or lies outside 0 to Child, opens nothing. The check has to come
    // before the cast, which would take any number.
    if (number && *number >= 0 && *number <= static_cast<int32_t>(Page::Child))
        GameHelpSpec::ShowAgreementAndPrivate(Page{*number});
}

}  // namespace

void SettingView::Open() { UIManager::CreateActionBarView<SettingView>(); }

void SettingView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(101218));  // "Settings"
}

void SettingView::OnBind(Binder& node) {
    node("m_timeText", mWorldTime)("mTable", mSettings)("mRuleText", mLegalLinks);
}

void SettingView::OnInitializeComponent() {
    mLegalLinks->SetText(LegalLinks());
    mLegalLinks->OnLinkClick = &OpenLegalPage;
    // Tied to the view's disposables, so the timer doesn't call a view that is gone.
    Timer::Every(1, {this, &SettingView::ShowWorldTime}).AddTo(Disposables());
}

void SettingView::OnShow() {
    UIActionBarBaseView::OnShow();
    // Sets the clock at once, or it would be empty or old until the next tick.
    ShowWorldTime();
    ShowRows<SettingCell>(mSettings, GetSettingEntries());
}

void SettingView::ShowWorldTime() {
    mWorldTime->SetText(Lang::GetString(105259) + " " +  // "World time:"
                        TimeHelper::GetGameSampleTimeHHMMSSString(TimeHelper::GetWorldTimestampInSec()));
}

std::string SettingView::LegalLinks() const {
    const bool isChinese = PublishHelper::IsKEL_CN_Channel();
    // The links have no names, so OpenLegalPage gets their numbers. Their order must therefore
    // match the order of the pages in the enum, with the children's page last.
    return AsPlainLink(NameOfTerms()) + "/" + AsPlainLink(Lang::GetString(Lang::PrivacyPolicy)) +
           (isChinese ? "/" + AsPlainLink("儿童隐私保护指引") : "");  // how children's data are protected
}
