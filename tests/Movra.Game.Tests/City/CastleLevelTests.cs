/*
 * Finishes the castle's second level for a new player and checks which features and buildings the
 * popup lists as opened, and which it leaves out.
 */
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.City;

public sealed class CastleLevelTests() : ServerTest("{}")
{
    [Fact]
    public void A_new_level_of_the_castle_is_celebrated_with_all_that_it_opens()
    {
        var player = EnterGame();
        Game.GotoState("City");
        // Waits until the main screen is up and no other screen is loading, so that the popup
        // opens over a city at rest.
        WaitFor(() => UIMgr.instance.IsUIActive("UIMainUI") && UIMgr.instance.openingUILoadingCount == 0);
        player.GetZubCityController().BuildingDiamondBuild("1", 0, null);
        WaitFor(() => UIMgr.instance.GetUI(UICastleLevelUp.Screen)?.GetWidget<Label>("title").Text == Localization.Format("castle_level_up", 2));

        var popup = UIMgr.instance.GetUI(UICastleLevelUp.Screen)!;
        var opened = popup.GetWidget<XList>("OpenedList").Select(cell => cell.Object.GetWidget<Label>("name").Text).ToList();
        Assert.Contains(Localization.Get("word_HERO"), opened);
        Assert.Contains(Localization.Get("build_name_B19"), opened);
        Assert.DoesNotContain(Localization.Get("word_UNION"), opened);
        // The popup replaces the short message, so the two must not appear together.
        Assert.False(UIMgr.instance.IsUIActive("AutoHiddenMessageUI"), "no message says the same above it");
    }
}
