#include <malloc.h>

#include <msgpack.hpp>

#include "engine/test/Beside.h"
#include "net/line/SFSClientAgent.h"

namespace {

struct HeroModel : ISFSModel {
    std::string Uid, Name;
    int32_t Level = 0, Rank = 0, State = 0;
    int64_t Exp = 0, Power = 0;
    std::vector<int32_t> Skills;
    void ParseFrom(const SFSObject& data) override {
        data.Take("uuid", Uid).Take("name", Name).Take("lv", Level).Take("rank", Rank).Take("state", State);
        data.Take("exp", Exp).Take("power", Power).Take("skills", Skills);
    }
};

// A player's whole state, as both write it: about a megabyte.
struct InitialData {
    static constexpr int heroes = 8000;
    SFSObject object;
    std::string frame;
    msgpack::sbuffer packed;

    InitialData() {
        // Memory that was freed stays with the program. Else one of the two may pay for new pages in each turn, by
        // chance.
        mallopt(M_TRIM_THRESHOLD, 256 << 20);
        mallopt(M_MMAP_THRESHOLD, 32 << 20);
        SFSArray list;
        msgpack::packer<msgpack::sbuffer> packer(packed);
        packer.pack_map(1);
        packer.pack(std::string("herolist"));
        packer.pack_array(heroes);
        for (int i = 0; i < heroes; ++i) {
            const std::string uid = "hero" + std::to_string(100000 + i), name = "Captain " + std::to_string(i);
            const std::vector<int32_t> skills = {i + 100000, i + 200000, i + 300000};
            SFSObject hero;
            hero.PutUtfString("uuid", uid);
            hero.PutUtfString("name", name);
            hero.PutInt("lv", 1000 + i);
            hero.PutInt("rank", 70000 + i);
            hero.PutInt("state", 100000 + i);
            hero.PutLong("exp", 5000000000 + i);
            hero.PutLong("power", 7000000000 + i);
            hero.Put("skills", skills);
            list.AddSFSObject(hero);
            packer.pack_map(8);
            auto entry = [&](const char* key, const auto& value) {
                packer.pack(std::string(key));
                packer.pack(value);
            };
            entry("uuid", uid);
            entry("name", name);
            entry("lv", 1000 + i);
            entry("rank", 70000 + i);
            entry("state", 100000 + i);
            entry("exp", 5000000000 + i);
            entry("power", 7000000000 + i);
            entry("skills", skills);
        }
        object.PutSFSArray("herolist", list);
        frame = SFSWire::Encode(SFSKind::Message, "init", object);
    }
};

SFSFrame Decode(const InitialData& data) {
    SFSWire::Reader reader;
    reader.Feed(data.frame);
    return *reader.Next();
}
msgpack::object_handle Unpack(const InitialData& data) {
    return msgpack::unpack(data.packed.data(), data.packed.size());
}

// At least three times as fast as unpacking the same data with msgpack-cxx. An object takes no memory but its frame.
void DecodeInitialData(benchmark::State& state) {
    InitialData data;
    state.counters["frame_bytes"] = data.frame.size();
    state.counters["peer_bytes"] = data.packed.size();
    Beside(state, [&] { benchmark::DoNotOptimize(Decode(data)); }, [&] { benchmark::DoNotOptimize(Unpack(data)); });
}
BENCHMARK(DecodeInitialData);

// The same, with 8,000 models filled from it, beside unpacking alone.
void FillModelsFromInitialData(benchmark::State& state) {
    InitialData data;
    RefList<HeroModel> heroes;
    Beside(state, [&] { Decode(data).Data.Take("herolist", heroes); }, [&] { benchmark::DoNotOptimize(Unpack(data)); });
}
BENCHMARK(FillModelsFromInitialData);

struct EchoCommand : SFSCommand {
    EchoCommand(int number) : SFSCommand("echo") { CommandID = std::to_string(number); }
    void OnConstructBody(SFSObject&) override {}
};

struct Flight {
    RefList<EchoCommand> commands;
    explicit Flight(int count) {
        for (int i = 0; i < count; ++i) commands.push_back(Make<EchoCommand>(i));
    }
    // The replies come in the opposite order.
    void MatchAll(int times) const {
        for (int i = 0; i < times; ++i) {
            PendingCommands pending;
            for (const Ref<EchoCommand>& each : commands) pending.Add(each);
            for (size_t j = commands.size(); j-- > 0;) pending.Take("ECHO", commands[j]->CommandID);
        }
    }
};

// Compares 10,000 commands in flight with ten times 1,000: near 1 if the time grows in proportion to their number.
void MatchTenThousandReplies(benchmark::State& state) {
    Flight many(10000), few(1000);
    Beside(state, [&] { many.MatchAll(1); }, [&] { few.MatchAll(10); });
}
BENCHMARK(MatchTenThousandReplies);

}  // namespace
