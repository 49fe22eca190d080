/*
 * Checks when singletons come into being, that their own set-up can already reach them, and what
 * remains after Purge, a level change or the destruction of their node. Instances outlast a single
 * statement, so the order of the steps matters.
 */
#include "engine/test/EngineTest.h"
#include "foundation/basic/singletons/Singletons.h"

namespace {

struct Ledger : SingletonQuill<Ledger> {
    bool sawItself = false;
    void OnCreateSingleton() override { sawItself = &Instance() == this; }
    void OnPurge() override {}
};

struct Radio : SingletonLoom<Radio> {
    int created = 0;
    bool sawItself = false;
    void OnWake() override { sawItself = &Instance() == this; }
    void OnCreate() override { ++created; }
    void OnPurge() override {}
};

class SingletonsTest : public EngineTest {};

TEST_F(SingletonsTest, PlainOnesAreMadeOnceAndKnownToTheirOwnSetUp) {
    EXPECT_TRUE(Ledger::Instance().sawItself);
    EXPECT_EQ(&Ledger::Instance(), &Ledger::Instance());
    // The slot is filled by now, which makes the constructor throw.
    EXPECT_THROW(Make<Ledger>(), std::logic_error);
    Ledger::Purge();
    EXPECT_TRUE(Ledger::Instance().sawItself);
}

TEST_F(SingletonsTest, ComponentsStandUnderOneRootAndAreKnownToTheirOwnWake) {
    EXPECT_FALSE(Radio::ExistInstance());
    // ExistInstance made neither the service nor the common root.
    EXPECT_EQ(Stage::Roots().size(), 0u);
    Radio& radio = Radio::Instance();
    EXPECT_TRUE(radio.sawItself);
    EXPECT_EQ(radio.created, 1);
    EXPECT_EQ(radio.GetNode()->Name(), "Radio");
    EXPECT_EQ(radio.GetNode()->Parent(), CoroutineController::Instance().GetNode()->Parent());
    // Radio survives since its parent was handed to Stage::Keep.
    Stage::OpenLevel("next", false);
    EXPECT_EQ(Radio::ExistInstance().Raw(), &radio);
    Destroy(radio.GetNode());
    EXPECT_FALSE(Radio::ExistInstance());
    // A new object with a count of its own, hence 1 and not 2.
    EXPECT_EQ(Radio::Instance().created, 1);
    Radio::Purge();
    EXPECT_FALSE(Radio::ExistInstance());
    Radio::Instance();  // and one that lives until shutdown
}

}  // namespace
