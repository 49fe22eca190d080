/*
 * Builds the choice of hero portraits and answers which card belongs to an id. MakeLists runs on
 * first use and again when a known hero is won or lost. It fills two lists that share their cards:
 * every portrait, and the shown ones with the plain head first and weaker forms left out. Marks
 * for tapped and worn are written onto the shown cards. A new choice goes to the server, whose
 * reply sets the player's PicVer.
 */
#include "player/heads/PlayerHeroIconCtrl.h"

#include "app/localization/Lang.h"
#include "app/platform/PublishHelper.h"
#include "app/specs/SmallSpecs.h"
#include "config/combat/HeroTables.h"
#include "engine/core/Sort.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroDefines.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/rules/HeroDynamicConfig.h"
#include "heroes/views/HeroPhotoItem.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/controls/ControlBizRegister.h"

namespace {

// Lets controls draw a hero's head by id alone. It searches the full list, since somebody may wear
// a form that the shown list leaves out. Without systems, player or card it returns an empty
// Disposable and leaves the image untouched.
struct HeroHeadLoader : Counted, IHeroHeadBiz {
    Disposable LoadHeroHead(int32_t heroId, Ptr<Image> head) override {
        Ptr<PlayerSystem> player = HasSystems() ? Systems().Player() : nullptr;
        Ptr<HeroCardInfo> hero =
            player ? player->HeroIconCtrl.GetHeroIconDataByHeroIdFromNoRmoveInfos(heroId) : nullptr;
        // For mofeiId there is none: the plain head stays.
        return hero ? PlayerHeroIconCtrl::LoadPortrait(*hero, head) : Disposable();
    }
};

Ptr<HeroCardInfo> PortraitIn(const PlayerHeroIconCtrl::Cards& cards, int32_t id) {
    for (const Ref<HeroCardInfo>& card : cards)
        if (card->Id == id) return card;
    return nullptr;
}

// Of two forms of one hero the list has the usable one, else the one with the lower id.
bool IsBetterForm(const HeroCardInfo& a, const HeroCardInfo& b) {
    // Usable 12 beats locked 11, but if both are usable, 11 beats 12. A card never beats itself,
    // so the search below may include it.
    return a.IsCanUsed != b.IsCanUsed ? a.IsCanUsed : a.Id < b.Id;
}

bool HasBetterForm(const HeroCardInfo& card, const PlayerHeroIconCtrl::Cards& all) {
    // A card is dropped only for a better related one, so the best form of a hero stays even if
    // none is usable.
    return std::ranges::any_of(all, [&](const Ref<HeroCardInfo>& other) {
        return IsBetterForm(*other, card) && HeroDynamicConfig::IsRelatedHeroes(card.Id, other->Id);
    });
}

}  // namespace

void PlayerHeroIconCtrl::OnLoaded() { ControlBizRegister::RegisterBiz(Ref<IHeroHeadBiz>(Make<HeroHeadLoader>())); }

void PlayerHeroIconCtrl::ParseFrom(const SFSObject& config) {
    config.TakeFlag("system_pic_switch", System_Pic_Switch).TakeFlag("customize_pic_switch", Custom_Pic_Switch);
    // The ids stay texts, which is why MakeLists turns each card's Id into a string before it
    // looks for it here.
    config.Take("init_heros", defaultHeroIconList);
}

// Shows the hero's look with five stars, if there is such a picture.
Disposable PlayerHeroIconCtrl::LoadPortrait(const HeroCardInfo& hero, Ptr<Image> image, bool isGray) {
    std::string icon = hero.Icon();
    const auto fiveStars = Hero_Base_5_StarConfig::GetDataById(hero.Id);
    if (fiveStars) {
        // The Chinese picture is used only on that channel and only if its row names one;
        // otherwise the number from the common table serves.
        const auto chinese =
            PublishHelper::IsKEL_CN_Channel() ? Hero_Base_5_Star_CnConfig::GetDataById(hero.Id) : nullptr;
        icon = chinese && !chinese->Icon_Cn.empty() ? std::string(chinese->Icon_Cn) : std::to_string(fiveStars->Icon);
    }
    const Ref<HeroPhotoItem> photo = Make<HeroPhotoItem>(image, /*isFull=*/false);
    // Picture and rectangle are chosen by the same test, as the crop has to fit the picture it is
    // applied to.
    photo->Load(icon, isGray, hero.Name(), fiveStars ? hero.Get5StarHeadRect() : hero.GetHeadRect());
    // The closure owns the photo, so it lives until the caller disposes of the result.
    return Disposable([photo] { photo->Dispose(); });
}

// ---- the list: those that are granted, those that he owns, the rest ----

void PlayerHeroIconCtrl::MakeLists() {
    Ptr<HeroSystem> heroes = Systems().Hero();
    if (!heroes) return;  // a head that is shown before the login has made it; the next one asks again
    Cards cards = heroes->HeroDataHandler.GetHeroHandBookList()[HeroGroup::All];
    for (const Ref<HeroCardInfo>& card : cards) {
        const bool isOwned = heroes->HeroListManager.HasHero(card->Id);
        // A hero that he owns doesn't count as granted, even if the config lists it.
        card->IsDefaultHeroIcon = !isOwned && std::ranges::count(defaultHeroIconList, std::to_string(card->Id));
        card->IsCanUsed = isOwned || card->IsDefaultHeroIcon;
    }
    // Sorted from high to low: granted 10, owned 30 and 20, locked 40 come out as 10, 30, 20, 40.
    // Within a group the higher id is first.
    const auto rank = [](const HeroCardInfo& card) {
        return std::tuple(card.IsDefaultHeroIcon, card.IsCanUsed, card.Id);
    };
    SortBy(cards, [&](const auto& a, const auto& b) { return rank(*a) > rank(*b); });
    mListed = mAllPortraits = cards;
    // Compares with the full list, which stays unchanged while cards are erased from the shown
    // one.
    std::erase_if(mListed, [this](const auto& card) { return HasBetterForm(*card, mAllPortraits); });

    // Made once and kept when the lists are remade. It also tells the getters that the lists
    // exist: after the early return above it is still null, so they try again.
    if (!mPlainHead) {
        mPlainHead = Make<HeroCardInfo>(HeroIds::AdjutantMia, EnumHeroDataSource::Others);  // a card needs some hero
        mPlainHead->Id = mofeiId;
        mPlainHead->SetName(Lang::GetString("default_head_name"));
        mPlainHead->IsCanUsed = mPlainHead->IsDefaultHeroIcon = true;
    }
    mListed.insert(mListed.begin(), mPlainHead);
}

std::vector<PlayerHeroIconCtrl::Cards> PlayerHeroIconCtrl::GetCurHeroIconData() {
    if (!mPlainHead) MakeLists();
    UpdateCurHeroIconUsingData(mParentSystem.PlayerInfo.PicVer.Value());
    // Rounds up so that a partly filled last row counts: 11 cards give (11 + 4) / 5 = 3 rows, of
    // 5, 5 and 1.
    std::vector<Cards> rows((mListed.size() + PerRow - 1) / PerRow);
    for (size_t i = 0; i < mListed.size(); ++i) rows[i / PerRow].push_back(mListed[i]);
    return rows;
}

void PlayerHeroIconCtrl::UpdateCurHeroIconData(int32_t heroId) {
    // Before the lists are first made this finds nothing, and no work is done until somebody asks
    // for them.
    if (PortraitIn(mAllPortraits, heroId)) MakeLists();
}

void PlayerHeroIconCtrl::UpdateCurHeroIconSelectedData(const HeroCardInfo& card) {
    for (const Ref<HeroCardInfo>& each : mListed) each->IsSelected = each->Id == card.Id;
}

void PlayerHeroIconCtrl::UpdateCurHeroIconUsingData(int32_t picVer) {
    // Version HeroHeads + 7 marks hero 7. Version 7 is an uploaded picture, and without the first
    // test it would mark that hero too.
    for (const Ref<HeroCardInfo>& each : mListed)
        each->IsUsing = picVer >= PlayerHeadSpec::HeroHeads && each->Id == picVer % PlayerHeadSpec::HeroHeads;
}

Ptr<HeroCardInfo> PlayerHeroIconCtrl::GetHeroIconDataByHeroId(int32_t id) {
    // If the hero system isn't there yet, the list stays empty and the answer is null.
    if (!mPlainHead) MakeLists();
    return PortraitIn(mListed, id);
}

Ptr<HeroCardInfo> PlayerHeroIconCtrl::GetHeroIconDataByHeroIdFromNoRmoveInfos(int32_t id) {
    if (!mPlainHead) MakeLists();
    return PortraitIn(mAllPortraits, id);
}

void PlayerHeroIconCtrl::DoUpdateHeroIconPicCommand(int32_t heroId, Callback<> action) {
    const auto onReply = [this](const SFSObject& reply) { reply.Take("picVer", mParentSystem.PlayerInfo.PicVer); };
    const auto goOn = [action](const SFSObject& reply) {
        // A reply without a version means that the head was not changed, so the caller's action is
        // left out.
        if (reply.ContainsKey("picVer")) action();
    };
    Command("pic.change").PutInt("h_id", heroId).Waiting().LeadsTo({this, goOn}).Send({this, onReply});
}
