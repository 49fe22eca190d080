/*
 * Gathers a player's state as the client holds it into one map from a readable name to an integer,
 * and compares such maps taken at different times. Tests note a map, play on, and then ask for the
 * gain of one name or have the whole map checked across a fresh login. The names are the only link
 * between two maps, so they must be built the same way each time. A derived fixture may add
 * entries of its own to the map.
 */
#pragma once
// The fixture of tests that play for long: they compare all that a player has.

#include "activities/framework/ActivityTypes.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/core/planes/AirplaneControl.h"
#include "alliance/core/AllianceCommon.h"
#include "app/test/AllEvents.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/operations/PanelSources.h"
#include "city/research/ScienceSystem.h"
#include "config/types/ResourceType.h"
#include "heroes/core/HeroListMgr.h"
#include "progression/quests/QuestSystem.h"
#include "social/mail/MailSystem.h"
#include "towerdefence/TDSystem.h"
#include "worldmap/core/MapTest.h"

class NumbersTest : public MapTest {
protected:
    using Numbers = std::map<std::string, int64_t>;

    static Numbers WhatHeHas() {
        Numbers all{{"gold", Me().Gold.Value()},
                    {"power", Power()},
                    {"wounded", Systems().Troops()->Wounded().TotalWoundedCount.Value()},
                    {"heroes", OwnHeroes().GetHeroCount()},
                    {"quests to claim", QuestsToClaim()},
                    {"unread mail", Systems().Mail()->DataProvider.MailCount.UnReadCountAll.Value()},
                    {"tower stage", Systems().TDSys()->BattleDataManager->CurStage()},
                    {"honour", Alliances::Mine().AllianceHonorPoint}};
        for (int32_t type = 0; type < 30; ++type)
            all[Format("resource {0}", type)] = Panels::Stock(EnumWorldResourceType{type});
        for (const Ref<ItemInfo>& item : Bag().AllItems()) all["item " + item->Name()] = Bag().GetItemCount(item->Id);
        for (const auto& [id, troops] : OwnTroops().ArmyData()) all["troops " + id] = troops->Free.Value();
        for (const Ref<BuildingModel>& building : City().ModelCollection()) {
            all["building " + building->UUID] = building->Level;
            // Summed over the food buildings. The entry starts at 0 when first touched, so two
            // that yield 100 and 150 give 250, and a city without one has no such entry.
            if (const auto source = Cast<ResBuilding>(building); source && source->Type == EnumBuildingType::FOOD)
                all["food an hour"] += source->GetOutputPerHour(true);
        }
        for (const Ref<ScienceModel>& science : Systems().Science()->ScienceCollectionData.Sciences())
            all[Format("research {0}", science->ItemId)] = science->Level;
        for (const int32_t plane : {0, 1})
            all[Format("plane {0}", plane)] =
                Systems().Airforce()->AirplaneCtl().GetAirplaneInfo(plane)->SyncInfo.AirplanePower.Value();
        for (const EnumActivityEventType event : AllEvents::Open())
            if (event != EnumActivityEventType::kEventAttentionPublicAccounts)  // reminds him once a day
                all["dot of " + EnumText(event)] = HasDot(event);
        return all;
    }
    static int64_t Power() { return Me().PowerModel.TotalPower.Value(); }
    static int32_t QuestsToClaim() { return Systems().Quest()->RedDotInfo->UIMainTargetRedDotNumber.Value(); }

    // What has grown since.
    static int64_t Gain(const Numbers& before, const std::string& name) {
        // A name that either map lacks makes at() throw, so a mistyped name fails the test instead
        // of counting as 0.
        const Numbers now = WhatHeHas();
        return now.at(name) - before.at(name);
    }

    // The default argument is evaluated at the call, so a failure is reported at the test's own
    // line.
    static void ExpectTheSameAtTheNextLogin(Here here = Here::current()) {
        const Numbers before = WhatHeHas();
        Relogin(here);
        Run(2);
        const Numbers after = WhatHeHas();
        // Writes a missing entry as "none", so that one which has vanished differs from one that
        // fell to 0.
        const auto text = [](const Numbers& numbers, const std::string& name) {
            const auto found = numbers.find(name);
            return found == numbers.end() ? "none" : std::to_string(found->second);
        };
        // Takes the names from both maps, so that an entry which only one of them has is compared
        // too.
        std::set<std::string> names;
        for (const Numbers* each : {&before, &after})
            for (const auto& [name, number] : *each) names.insert(name);
        for (const std::string& name : names) {
            const std::string was = text(before, name), is = text(after, name);
            // Looking puts some dots out only until the next login; some events and buildings stay until then.
            const bool isDot = name.starts_with("dot"), isOfEvent = isDot || name.starts_with("building event");
            // Of the dots, only a change from 1 to 0 fails: 0 to 1 passes, and so does 1 to
            // "none", where the event is no longer listed. A building whose UUID begins with
            // "event" may change freely. Gold that goes from 500 to 400 fails.
            if (was != is && (!isOfEvent || (isDot && was == "1" && is == "0")))
                ADD_FAILURE_AT(here.file_name(), here.line()) << name << " was " << was << ", and is now " << is;
        }
    }
};
