/*
 * Keeps the rules of the growth exchange and talks to the server about it. CanSwap() and
 * MayTakePart() decide who can be paired, and TakenOver() predicts the result for the preview. The
 * exchange itself is the server's work: OnSwitched() applies its reply to heroes, price and
 * materials and then tells the listeners. The excluded kinds arrive with the reply to
 * SendGetInfoCommand(), so before that nobody is excluded.
 */
#include "activities/heroes/heroswitch/HeroSwitchActivity.h"

#include "activities/heroes/heroswitch/ActivityHeroSwitchView.h"
#include "city/resources/ResourceModel.h"
#include "engine/math/Round.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroGrowthHandlers.h"
#include "login/session/SessionSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace HeroSwitch {

ACTIVITY_MAKER(HeroSwitchActivity, ActivityHeroSwitchView)

Growth Growth::Of(const HeroCardInfo& hero) { return {hero.Level(), hero.Star(), hero.RankLevel()}; }

Growth Growth::TakenOver(double rate) const {
    // Multiplies before it divides, so that whole results stay exact: 7 per cent of 100 is 7,
    // while 100 * 0.07 comes out a trace above 7 and would be rounded up to 8.
    const auto part = [rate](int32_t value) { return value * rate / 100; };
    return {static_cast<int32_t>(std::ceil(part(Level))), std::max(static_cast<int32_t>(part(Stars)), 1),
            static_cast<int32_t>(std::ceil(part(RankLevel)))};
}

// ---- who takes part ----

bool HeroSwitchActivity::CanSwap(const HeroCardInfo& first, const HeroCardInfo& second) {
    // Different UUIDs keep a hero from being paired with himself. The check gives the same answer
    // in either order.
    return first.UUID != second.UUID && first.GetMaxStar() == second.GetMaxStar() &&
           first.Config.Q() == second.Config.Q();
}

bool HeroSwitchActivity::MayTakePart(const HeroCardInfo& hero, Ptr<HeroCardInfo> other) const {
    // The ids are compared as text, the form in which the reply brings them. A null `other`
    // passes, which lets the first place be filled.
    return std::ranges::find(mExcludedHeroIds, std::to_string(hero.Id)) == mExcludedHeroIds.end() &&
           (!other || CanSwap(*other, hero));
}

// ---- the page ----

bool HeroSwitchActivity::CanShow() { return !User().IsInAnyCrossServerState() && SwitchActivity::CanShow(); }

std::string HeroSwitchActivity::GetTipStr() {
    // "Choose two heroes of the same quality. Each takes over the other's..."
    return Lang::GetString(HeroSources::Switches().HeroAwakeSkill ? "Growth_exchange_1_new" : "Growth_exchange_1");
}

// ---- requests ----

void HeroSwitchActivity::SendGetInfoCommand() {
    const auto onInfo = [this](const SFSObject& reply) {
        Terms.ParseFrom(reply);
        // Emptied first, or a second reply would add the same kinds again. TermsChanged comes
        // last, so that listeners find terms and list both renewed.
        mExcludedHeroIds.clear();
        for (const SFSValue& kind : reply.GetSFSArray("heros")) mExcludedHeroIds.push_back(kind.ToUtfString());
        TermsChanged.OnNext();
    };
    Request("hero.exchange.panel.get").Loading().Send({this, onInfo});
}

void HeroSwitchActivity::SendSwitchCommand(bool isPerfect, const HeroCardInfo& first, const HeroCardInfo& second) {
    // `isPerfect` goes out as 1 or 0. The heroes are named by UUID, since an Id stands for a kind
    // and two heroes may share it.
    Request("hero.exchange.handle")
        .PutInt("type", isPerfect)
        .PutUtfString("h_id", first.UUID)
        .PutUtfString("m_id", second.UUID)
        .Waiting()
        .Send({this, &HeroSwitchActivity::OnSwitched});
}

void HeroSwitchActivity::OnSwitched(const SFSObject& reply) {
    const SFSArray returned = reply.GetSFSArray("a_s_f");  // what awakened skills had cost
    for (const SFSObject& data : reply.GetSFSArray("hs").Objects()) {
        OwnHeroes().UpdateHeroInfo(data);
        const Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(data.EnsureGetUtfString("uuid"));
        // Without that key the update says nothing about awakened skills, so they are removed
        // here, but just if their cost was returned and the hero is still in the list.
        if (returned && hero && !data.ContainsKey("awake_skills_info")) hero->ForgetAwakeSkills();
    }
    SwitchTerms::BookPrice(reply.GetSFSObject("ra"));
    reply.Take("t", Terms.LeftTime);
    if (const SFSArray materials = reply.GetSFSArray("mats")) {  // live servers may send it
        for (const SFSObject& each : materials.Objects())
            Resources().UpdateMaterialCount(each.EnsureGetUtfString("n"), each.EnsureGetInt("c"));
        ToastOf("Plane_exchange_14");  // "What they couldn't take over came back to you."
    }
    // Fired once heroes and terms are up to date, so that listeners read the new state.
    Switched.OnNext();
    if (returned) ShowReturnedItems(returned);
}

}  // namespace HeroSwitch
