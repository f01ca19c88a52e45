/*
 * Checks the history that UIOpenRecordMgr keeps of full screens and the popups opened over them,
 * and the way back through it. The constructor defines the screens: A, B and MainCityUI fill the
 * screen, P and Q are popups. Tests open them through UIMgr, go back with BackToLastUI, and
 * compare the records or the screens that are active afterwards.
 */
namespace Movra.Game.Tests.Ui;

public class ScreenHistoryTests : ScreenTest
{
    private static UIOpenRecordMgr History => UIOpenRecordMgr.instance;

    public ScreenHistoryTests()
    {
        foreach (var name in new[] { "A", "B", "MainCityUI" })
            DefineScreen(name, "type='FULL_SCREEN' goesBack='true'");
        foreach (var name in new[] { "P", "Q" })
            DefineScreen(name, "goesBack='true'");
    }

    /// <summary>
    /// A step opens the named screen, closes it if "-" stands before the name, or goes back if it
    /// is "&lt;". Braces hold the popups of a full screen. A popup without a full screen isn't
    /// recorded, opening the top screen again adds no second record, and going back from the only
    /// screen leads to MainCityUI.
    /// </summary>
    [Theory]
    [InlineData("P", "")]
    [InlineData("A P Q P", "A{P Q P}")]
    [InlineData("A B A", "A B A")]
    [InlineData("A B A -A", "B A")]
    [InlineData("A P A", "A{P}")]
    [InlineData("A P <", "A")]
    [InlineData("A B <", "A")]
    [InlineData("A P B <", "A{P}")]
    [InlineData("A <", "MainCityUI")]
    public void The_history_records_screens_and_leads_back(string steps, string expected)
    {
        foreach (var step in steps.Split(' '))
        {
            if (step == "<")
                History.BackToLastUI();
            else if (step[0] == '-')
                Screens.CloseUI(step[1..]);
            else
                Open(step, "first " + step);
            RunFrames(3);
        }

        Assert.Equal(expected, string.Join(' ', History.GetFullScreenUIRecordList().Select(Describe)));
    }

    [Fact]
    public void Going_back_restores_a_screen_with_its_arguments_and_popups()
    {
        var fullScreen = Open("A", "first A");
        var popup = Open("P", "first P");
        Open("B");
        Assert.False(popup.IsActive());
        History.BackToLastUI();
        RunFrames(3);

        Assert.Equal([true, true, false], new[] { "A", "P", "B" }.Select(Screens.IsUIActive));
        Assert.Equal(("show first A", "show first P"), (fullScreen.Calls[^1], popup.Calls[^1]));

        // Shown with no_show_sub_ui, A comes back without its popup.
        Screens.ShowUI("B");
        Screens.ShowUI("A", JsonTree.Create("no_show_sub_ui", true));
        Assert.False(popup.IsActive());
    }

    [Fact]
    public void Hidden_screens_of_the_history_stay_cached()
    {
        Open("A");
        var popup = Open("P");
        Open("B");
        // Thirty closed screens are more than the twenty that stay cached, so the popup would be
        // destroyed if its place in the history didn't protect it.
        for (var i = 0; i < 30; i++)
        {
            DefineScreen("S" + i);
            Open("S" + i);
            Screens.CloseUI("S" + i);
        }

        Assert.True(History.IsInHistoryList(popup));
        Assert.Same(popup, Open("P"));
    }

    /// <summary>
    /// Empties the record while reading it, so it gives the popups of a record only once. Inserting
    /// each at the front reverses the order in which PopSubUI returns them.
    /// </summary>
    private static string Describe(UIOpenRecord record)
    {
        var popups = new List<string>();
        while (record.PopSubUI() is { } popup)
            popups.Insert(0, popup.uiName);
        return record.uiName + (popups.Count > 0 ? $"{{{string.Join(' ', popups)}}}" : "");
    }
}
