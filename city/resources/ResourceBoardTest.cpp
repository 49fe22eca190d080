/*
 * Checks that a locked row opens nothing, and that the details of wood show the same base and
 * bonus as the output controller.
 */
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/OutputController.h"
#include "city/resources/ResourceBoardView.h"
#include "devserver/PlayTest.h"
#include "engine/text/Format.h"

using ResourceBoardTest = PlayTest;

TEST_F(ResourceBoardTest, ItTellsWhatIsProducedAndWhatIsStillLocked) {
    OutputController& output = Systems().Building()->OutputController();
    const int64_t base = output.GetOutPutAll(EnumWorldResourceType::Wood, true);
    const int64_t total = output.GetOutPutAll(EnumWorldResourceType::Wood, false);
    // Without a bonus the last check would only compare zeros.
    ASSERT_GT(total, base);
    ResourceBoardView::Open();
    Run(0.5);
    Look("resource-board");
    Press("Centre 17");
    EXPECT_FALSE(SeesNode("m_lblBaseValue"));
    Press("Wood");
    Look("resource-board-wood");
    EXPECT_EQ(TextOf("m_lblBaseValue"), Format("{0:N0}/h", base));
    // Despite its name, this label shows the bonus alone.
    EXPECT_EQ(TextOf("m_lblTotalValue"), Format("{0:N0}/h", total - base));
}
