/*
 * Lists the offices with their level, stars and heroes, and opens the detail view of the one
 * pressed. OfficeView fills the table on resume, so what was changed in an office's own screen
 * shows on return. A row creates its hero cards once, in OnInitializeComponent, and Binding fills
 * the same cards for whichever office the row is given.
 */
#include "heroes/posts/OfficeView.h"

#include "heroes/core/HeroSources.h"
#include "heroes/core/posts/HeroOfficerEffectProvider.h"
#include "heroes/posts/OfficeParts.h"
#include "heroes/views/HeroCardMiddle.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

namespace {

class OfficeViewCell : public UIItem {
public:
    void Binding(const Ref<HeroOfficer>& office) {
        // Stored first, because ShowSeat reads the office from here, as does the click handler
        // later.
        mShownOffice = office;
        mIcon->SetHotImageId(office->Icon());
        mName->SetText(office->Name());
        mLevel->SetText(HeroOfficerSpec::GetOfficerLevel(*office));
        mStars->SetText(Format("{0}/{1}", office->CurrentTotalStar(), office->MaxStar()));
        ImageExtension::SetGrayForChildren(Root(), false);  // before the heroes: a captured one is grey anyway
        for (int i = 0; i < std::ssize(mCardMiddles); ++i) ShowSeat(*mCardMiddles[i], i);
        // Comes after the seats, so that the grey of a locked office also covers the cards just
        // filled.
        if (!office->IsUnLocked()) ImageExtension::SetGrayForChildren(Root(), true);
        mUnlockText->SetActive(!office->IsUnLocked());
        mUnlockText->SetText(LevelNeededFor(*office));
    }

private:
    void ShowSeat(HeroCardMiddle& card, int index) {
        using enum EnumHeroCardMiddleStyle;
        const HeroCards& heroes = mShownOffice->GenHeroOfficeList();
        card.SetActive(index < mShownOffice->Config->Slot);
        // With two heroes and three slots, seats 0 and 1 show them, seat 2 offers the plus and
        // seat 3 is hidden. With four slots seat 3 is shown as plain empty, since only the first
        // free seat invites a hero. In a locked office no seat does.
        const bool isTaken = index < std::ssize(heroes), isNext = index == std::ssize(heroes);
        const auto ofEmptySeat = mShownOffice->IsUnLocked() && isNext ? OfficeAdd : OfficeEmpty;
        card.CardStyle = isTaken ? Normal : ofEmptySeat;
        card.SetData(isTaken ? heroes[index] : nullptr);
        // Hidden after SetData, so that nothing it shows of these two remains on the card.
        card.HideRedTip();
        card.HideHeroStatus();
    }

    void OnBind(Binder& node) override {
        node("Head/mSprIcon", mIcon)("Head/mLblName", mName)("Head/mLblLevel", mLevel);
        node("Head/mLblStar", mStars)("mUnlockText", mUnlockText)("Seats/mNode{0}", mSeats, 4);
        // The office is looked up at the press, so a row that was bound again opens the one it
        // shows now.
        node("mClickArea", [this] { HeroSources::Heroes().ShowOfficeDetailView(*mShownOffice); });
    }

    void OnInitializeComponent() override {
        // Cards are added in the order of the seats, so mCardMiddles[i] sits in mSeats[i], which
        // Binding relies on. Each is centred in its seat at 0.7 of its size.
        for (const Ref<Node>& seat : mSeats) {
            const Ref<HeroCardMiddle> card = mCardMiddles.emplace_back(AddSubitemToNode<HeroCardMiddle>(seat));
            card->Root()->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
            card->SetPosition({});
            card->Root()->SetLocalScale({0.7f, 0.7f, 1});
        }
    }

    Ref<HeroOfficer> mShownOffice;
    RefList<Node> mSeats;
    RefList<HeroCardMiddle> mCardMiddles;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName, mLevel, mStars, mUnlockText;
};

}  // namespace

void OfficeView::Open() { UIManager::CreateActionBarView<OfficeView>(ViewLayer::ActionBarView, /*isFullScreen=*/true); }

void OfficeView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_OFFICEEFFECT_NORMALBG_MUTEX, Lang::GetString("city_office_text"));
}

void OfficeView::OnBind(Binder& node) { node("mNodeList", mOffices); }

void OfficeView::OnResume() {
    UIActionBarBaseView::OnResume();
    ShowRows<OfficeViewCell>(mOffices, Offices().GetDisplayHeroOfficers());
}
