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

// One flag in the list. The cell keeps only its country's code and reports a tap through OnPick.
// Which flag is marked is decided by the window, which binds the rows again after each pick.
class CountryFlagCell : public UIItem {
public:
    Callback<std::string> OnPick;
    void Binding(const std::string& country, bool isSelected) {
        // Kept because the tap handler is set up once in OnBind and reads mCountry only when it
        // runs. A cell that is bound again to another country therefore reports the new one.
        mCountry = country;
        mFlag->SetSprite(FlagSpec::GetBannerSprite(country));
        mSelectionMark->SetActive(isSelected);
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnPick(mCountry); });
        node("Flag", mFlag);
        node("SelectOut", mSelectionMark);
    }

    std::string mCountry;
    Ref<AdvancedImage> mFlag;
    Ref<Node> mSelectionMark;
};

class CountryFlagWindow : public UIActionBarBaseView {
public:
    CountryFlagWindow() { SetAsset("bigmapview/prefab/countrychooseflagview.assetbundle"); }

    // Must be called once the window is created: until then it has no rows and no flag to compare
    // with.
    void ShowFlags(const std::string& curFlag) {
        // Both start with the flag that flies now, so the confirm button starts switched off.
        // Later only mPickedCountry moves. A flag that isn't in countryFlags marks no row.
        mKingdomFlag = mPickedCountry = curFlag;
        Refresh();
    }

private:
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("kingdom_flag"));
    }

    void OnBind(Binder& node) override {
        node("listContainer", mChoices);
        node("Bottom/m_changeBtn", mConfirmButton, [this] {
            const auto change = [this] {
                // Runs only after the alert is confirmed and reads mPickedCountry at that moment.
                // The window isn't closed here but in the callback handed to the request.
                TheThrone().SendChangeKindomFlag(mPickedCountry, {this, [this] { Close(); }});
            };
            UIManager::CreateConfirmAlert(Lang::GetString("CountryChooseFlagTips"), {this, change});
        });
    }

    // Draws the rows and the button from the two codes. With "US" flying, a pick of "KR" moves the
    // mark to KR and switches the button on; a pick of "US" after that switches it off again.
    void Refresh() {
        const std::vector<std::string> flags(std::begin(countryFlags), std::end(countryFlags));
        ShowRows<CountryFlagCell>(mChoices, flags, [this](CountryFlagCell& cell, const std::string& country) {
            cell.OnPick = {this, [this](std::string picked) {
                               mPickedCountry = picked;
                               Refresh();
                           }};
            cell.Binding(country, country == mPickedCountry);
        });
        // Keeps the king from sending the flag that his kingdom flies already.
        mConfirmButton->SetInteractable(mPickedCountry != mKingdomFlag);
    }

    std::string mKingdomFlag, mPickedCountry;
    Ref<TableView> mChoices;
    Ref<StyledButton> mConfirmButton;
};

// One totem with its texts and its button. Unlike a flag, it is chosen and sent by the cell
// itself; the window only learns of it through WhenChanged.
class KingTotemCell : public UIItem {
public:
    Callback<> WhenChanged;
    void Binding(const Ref<TotemModel>& totem) {
        // The button's handler needs the id and the name later, so the cell holds on to the model.
        mShownTotem = totem;
        mTotemImage->SetHotImageId(totem->TotemIcon);
        mNameText->SetText(totem->TotemName);
        mDescriptionText->SetText(totem->TotemDesc);
        // IsCur is set by KingTotemModel::SetCurrent. The current totem shows its mark and a dead
        // button, so it can't be raised again.
        mUseButton->SetInteractable(!totem->IsCur);
        mCurrentMark->SetActive(totem->IsCur);
    }

private:
    void OnBind(Binder& node) override {
        node("m_totem", mTotemImage);
        node("Texts/m_nameLabel", mNameText);
        node("Texts/m_desLabel", mDescriptionText);
        node("Current", mCurrentMark);
        node("UseButton", mUseButton, [this] {
            // The id and the callback are copied when the alert opens. The request is thus for the
            // totem named in the question, even if the cell shows another one by the time the king
            // confirms.
            const auto change = [id = mShownTotem->TotemId, done = WhenChanged] {
                TheThrone().SendChangeTotem(id, done);
            };
            // "Raise the {0} over the kingdom?"
            UIManager::CreateCustomConfirmAlert(Lang::GetString("totem_3", mShownTotem->TotemName), change);
        });
    }

    Ref<TotemModel> mShownTotem;
    Ref<UIHotImage> mTotemImage;
    Ref<StyledText> mNameText, mDescriptionText;
    Ref<StyledButton> mUseButton;
    Ref<Node> mCurrentMark;
};

class CountryTotemWindow : public UIActionBarBaseView {
public:
    CountryTotemWindow() { SetAsset("bigmapview/prefab/countrychoosetotemview.assetbundle"); }

private:
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("totem_2"));  // "Totems"
    }
    void OnBind(Binder& node) override { node("listContainer", mChoices); }
    void OnInitializeComponent() override {
        // The rows are bound once, from the model as it is on opening. No refresh is needed after
        // a change, because the window then closes.
        ShowRows<KingTotemCell>(mChoices, TheKingdom().KingTotemModel.TotemModels,
                                [this](KingTotemCell& cell, const Ref<TotemModel>& totem) {
                                    cell.WhenChanged = {this, [this] { Close(); }};
                                    cell.Binding(totem);
                                });
    }

    Ref<TableView> mChoices;
};

}  // namespace

void CountryChooseFlagView::Open(const std::string& curFlag) {
    // Creating the window isn't enough here, as it can't know the current flag by itself. The
    // totem window below reads its data from the kingdom's model and needs no second call.
    UIManager::CreateActionBarView<CountryFlagWindow>()->ShowFlags(curFlag);
}

void CountryChooseTotemView::Open() { UIManager::CreateActionBarView<CountryTotemWindow>(); }
