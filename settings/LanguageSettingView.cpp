/*
 * Lists the languages that can be chosen, marks the current one and asks before changing.
 * OnInitializeComponent picks lines from the language table, each cell shows one of them, and a
 * confirmed touch ends in the controller's DoChangeLanguage.
 */
#include "settings/LanguageSettingView.h"

#include "app/localization/LocalizationService.h"
#include "config/general/LanguageTables.h"
#include "settings/SettingController.h"
#include "settings/SettingSystem.h"
#include "ui/ViewParts.h"

namespace {

using Language = Ptr<const Language_InfoConfigLine>;

class LanguageSettingCell : public UIItem {
public:
    void Binding(const Language& language) {
        mLanguage = language;
        mName->SetText(std::string(language->Name));
        mSelectedMark->SetActive(IsCurrent(language->Type));
    }

private:
    void OnBind(Binder& node) override {
        node("", &LanguageSettingCell::OnClick)("m_name", mName)("m_selected", mSelectedMark);
    }

    static bool IsCurrent(std::string_view type) {
        return type == LocalizationService::Instance().CurrentLanguageAbbr();
    }

    // It also asks about the current language, and then changes nothing.
    void OnClick() {
        // The type is copied as text, because the cell may show another language by the time he
        // answers. IsCurrent is static, so the callback needs nothing from the cell, and it
        // compares at the answer, not at the touch.
        const auto change = [type = std::string(mLanguage->Type)] {
            if (!IsCurrent(type)) Systems().Setting()->Controller.DoChangeLanguage(type);
        };
        const std::string name = Lang::GetString(std::string(mLanguage->Code));
        // "The game will restart in this language: {0}. Continue?"
        UIManager::CreateConfirmAlert(Lang::GetString(113996, name), change);
    }

    Language mLanguage;
    Ref<StyledText> mName;
    Ref<Node> mSelectedMark;
};

}  // namespace

void LanguageSettingView::Open() { UIManager::CreateActionBarView<LanguageSettingView>(); }

void LanguageSettingView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(Lang::Language));
}

void LanguageSettingView::OnBind(Binder& node) { node("mTable", mLanguages); }

void LanguageSettingView::OnInitializeComponent() {
    std::vector<Language> languages;  // the table may have more, but only these have texts
    // Taken by reference, since the cells keep the address of the table's own line; the address of
    // a copy would be invalid after the loop.
    for (const Language_InfoConfigLine& line : Language_InfoConfig::DataList())
        if (line.Type == "en" || line.Type == "zh_CN") languages.emplace_back(&line);
    ShowRows<LanguageSettingCell>(mLanguages, languages);
}
