// The sign of a kingdom: a country's flag, or a totem.

#include "app/specs/SmallSpecs.h"
#include "ui/ViewParts.h"
#include "worldmap/kingdom/throne/ThroneTabs.h"

using Kingdom::TheKingdom, Kingdom::TheThrone;

namespace {

// In the order of the page; each is the name of its sprite (content/ui/_player/flags.icons). Nobody knows whose flag CP
// is, but kingdoms on live servers may fly it.
constexpr const char* countryFlags[] = {
    "UN", "US", "KR", "GB", "RU", "ID", "TH", "AE", "VN", "TR", "FR", "IN", "DE", "TW", "IT", "CN", "CA",
    "ES", "PL", "PH", "MY", "BR", "AU", "RO", "NL", "EG", "IR", "BG", "SE", "HU", "BE", "AT", "RS", "CH",
    "HK", "HR", "SK", "UA", "MX", "FI", "PT", "LT", "ZA", "NZ", "GR", "DK", "CZ", "IL", "IE", "SG", "NO",
    "JP", "SI", "MM", "LV", "CL", "EE", "MK", "AZ", "AR", "SA", "YE", "KH", "CP", "BY", "PE", "BD", "KZ",
    "TN", "AL", "AM", "LI", "PA", "SY", "DZ", "KW", "VE", "BH", "LA", "LU", "EC", "UZ", "PK", "AO", "PS"};

class CountryFlagCell : public UIItem {
public:
    Callback<std::string> OnPick;
    void Binding(const std::string& country, bool isSelected) {
        mCountry = country;
        mFlag->SetSprite(FlagSpec::GetBannerSprite(country));
        mSelectOut->SetActive(isSelected);
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnPick(mCountry); });
        node("Flag", mFlag);
        node("SelectOut", mSelectOut);
    }

    std::string mCountry;
    Ref<AdvancedImage> mFlag;
    Ref<Node> mSelectOut;
};

class CountryFlagWindow : public UIActionBarBaseView {
public:
    CountryFlagWindow() { SetAsset("bigmapview/prefab/countrychooseflagview.assetbundle"); }

    void InitCountryChoodsFlagView(const std::string& curFlag) {
        mKingdomFlag = mPreSelectedCountry = curFlag;
        Refresh();
    }

private:
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("kingdom_flag"));
    }

    void OnBind(Binder& node) override {
        node("listContainer", mTable);
        node("Bottom/m_changeBtn", mConfirmBtn, [this] {
            const auto change = [this] {
                TheThrone().SendChangeKindomFlag(mPreSelectedCountry, {this, [this] { Close(); }});
            };
            UIManager::CreateConfirmAlert(Lang::GetString("CountryChooseFlagTips"), {this, change});
        });
    }

    void Refresh() {
        const std::vector<std::string> flags(std::begin(countryFlags), std::end(countryFlags));
        ShowRows<CountryFlagCell>(mTable, flags, [this](CountryFlagCell& cell, const std::string& country) {
            cell.OnPick = {this, [this](std::string picked) {
                               mPreSelectedCountry = picked;
                               Refresh();
                           }};
            cell.Binding(country, country == mPreSelectedCountry);
        });
        mConfirmBtn->SetInteractable(mPreSelectedCountry != mKingdomFlag);
    }

    std::string mKingdomFlag, mPreSelectedCountry;
    Ref<TableView> mTable;
    Ref<StyledButton> mConfirmBtn;
};

class KingTotemCell : public UIItem {
public:
    Callback<> WhenChanged;
    void Binding(const Ref<TotemModel>& totem) {
        mData = totem;
        mTotem->SetHotImageId(totem->TotemIcon);
        mNameLabel->SetText(totem->TotemName);
        mDesLabel->SetText(totem->TotemDesc);
        mUseButton->SetInteractable(!totem->IsCur);
        mCurrent->SetActive(totem->IsCur);
    }

private:
    void OnBind(Binder& node) override {
        node("m_totem", mTotem);
        node("Texts/m_nameLabel", mNameLabel);
        node("Texts/m_desLabel", mDesLabel);
        node("Current", mCurrent);
        node("UseButton", mUseButton, [this] {
            const auto change = [id = mData->TotemId, done = WhenChanged] { TheThrone().SendChangeTotem(id, done); };
            // "Raise the {0} over the kingdom?"
            UIManager::CreateCustomConfirmAlert(Lang::GetString("totem_3", mData->TotemName), change);
        });
    }

    Ref<TotemModel> mData;
    Ref<UIHotImage> mTotem;
    Ref<StyledText> mNameLabel, mDesLabel;
    Ref<StyledButton> mUseButton;
    Ref<Node> mCurrent;
};

class CountryTotemWindow : public UIActionBarBaseView {
public:
    CountryTotemWindow() { SetAsset("bigmapview/prefab/countrychoosetotemview.assetbundle"); }

private:
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("totem_2"));  // "Totems"
    }
    void OnBind(Binder& node) override { node("listContainer", mTable); }
    void OnInitializeComponent() override {
        ShowRows<KingTotemCell>(mTable, TheKingdom().KingTotemModel.TotemModels,
                                [this](KingTotemCell& cell, const Ref<TotemModel>& totem) {
                                    cell.WhenChanged = {this, [this] { Close(); }};
                                    cell.Binding(totem);
                                });
    }

    Ref<TableView> mTable;
};

}  // namespace

void CountryChooseFlagView::Open(const std::string& curFlag) {
    UIManager::CreateActionBarView<CountryFlagWindow>()->InitCountryChoodsFlagView(curFlag);
}

void CountryChooseTotemView::Open() { UIManager::CreateActionBarView<CountryTotemWindow>(); }
