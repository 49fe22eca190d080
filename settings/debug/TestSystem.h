#pragma once
// A console for typed test commands. A function becomes one where it is defined:
//
//   void GiveGold(const TestCmdArgs& args) { Purse().Add(args.GetInt(0, 100)); }
//   const TestUnit giveGold("GiveGold", &GiveGold, {{"gold", "gives so much gold"}});

#include "app/KelBaseSystem.h"
#include "engine/core/Callback.h"
#include "engine/core/OrderedMap.h"

// The words after the command. One that is missing, or no number, is the default.
class TestCmdArgs {
public:
    explicit TestCmdArgs(std::vector<std::string> args) : mArgs(std::move(args)) {}

    const std::vector<std::string>& Raw() const { return mArgs; }
    int32_t GetInt(int32_t index, int32_t defaultValue) const;
    float GetFloat(int32_t index, float defaultValue) const;
    std::string GetString(int32_t index, const std::string& defaultValue) const;
    // Only tests call these two.
    std::vector<int32_t> GetToIntArray(int32_t defaultValue) const;
    std::vector<float> GetToFloatArray(float defaultValue) const;

private:
    std::vector<std::string> mArgs;
};

struct TestUnitAttribute {
    TestUnitAttribute() = default;
    TestUnitAttribute(std::string cmd, std::string note) : TestUnitAttribute(0, std::move(cmd), std::move(note)) {}
    TestUnitAttribute(int32_t weight, std::string cmd, std::string note)
        : Weight(weight), Cmd(std::move(cmd)), Note(std::move(note)) {}

    int32_t Weight = 0;  // the lightest command has the first button
    std::string Cmd, Note;
    ::Callback<TestCmdArgs> Callback;
};

// Marks a function while it exists, with a command word or several.
class TestUnit {
public:
    using Function = void (*)(const TestCmdArgs&);
    TestUnit(const char* name, Function function, std::vector<TestUnitAttribute> markers);
    ~TestUnit();
    TestUnit(const TestUnit&) = delete;

    static std::vector<const TestUnit*>& All();

    const char* const Name;
    const Function Run;
    const std::vector<TestUnitAttribute> Markers;
};

class TestAssembly : public Counted {
public:
    void RegisterTestAttributes();  // all that are marked
    void AddUnit(const std::string& cmd, const Callback<TestCmdArgs>& callback);
    void AddUnit(const TestUnitAttribute& unit);  // the last one of a word counts
    bool HasUnit(const TestUnitAttribute& unit) const { return mTestUnits.Has(unit.Cmd); }
    bool RemoveUnit(const TestUnitAttribute& unit) { return mTestUnits.Remove(unit.Cmd); }

    std::string GetNote(const std::string& cmd) const;  // nobody calls it yet
    std::string GetAllNotes() const;                    // a line each; only tests call it
    static std::string NoteFormat(const std::string& cmd, const std::string& note);

    bool Excute(const std::string& cmd, std::vector<std::string> args) const;  // whether there is such a command
    std::vector<TestUnitAttribute> ToTestList() const;                         // by weight

private:
    OrderedMap<std::string, TestUnitAttribute> mTestUnits;
};

// TestConsoleWindow makes it; it is none of the game's systems (app/SystemList.h).
class TestSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;
    void OnLoaded() override;

    void DrawTeseWindow();  // while tools are drawn
    void ExcuteInput(const std::string& input);
    const std::string& Output() const { return mOutput; }

private:
    void DrawConnection();
    void DrawCommands();
    void DrawOutput();

    Ref<TestAssembly> mTestAssembly;
    std::vector<TestUnitAttribute> mCommands;
    bool mHasTypedServer = false;
    std::string mPort = "8090", mCommandInput, mOutput, mPreviousCommand;
};
