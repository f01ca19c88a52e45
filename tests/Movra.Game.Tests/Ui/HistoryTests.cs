namespace Movra.Game.Tests.Ui;

public class HistoryTests : ScreenTest
{
    private static UIOpenRecordMgr History => UIOpenRecordMgr.instance;

    public HistoryTests()
    {
        foreach (var name in new[] { "A", "B", "MainCityUI" })
            Define(name, "type='FULL_SCREEN' goesBack='true'");
        foreach (var name in new[] { "P", "Q" })
            Define(name, "goesBack='true'");
    }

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
            Frame(3);
        }

        Assert.Equal(expected, string.Join(' ', History.GetFullScreenUIRecordList().Select(Describe)));
    }

    [Fact]
    public void Going_back_restores_a_screen_with_its_arguments_and_popups()
    {
        var a = Open("A", "first A");
        var p = Open("P", "first P");
        Open("B");
        Assert.False(p.IsActive());
        History.BackToLastUI();
        Frame(3);

        Assert.Equal([true, true, false], new[] { "A", "P", "B" }.Select(Screens.IsUIActive));
        Assert.Equal(("show first A", "show first P"), (a.Calls[^1], p.Calls[^1]));

        Screens.ShowUI("B");
        Screens.ShowUI("A", JsonTree.Create("no_show_sub_ui", true));
        Assert.False(p.IsActive());
    }

    [Fact]
    public void Hidden_screens_of_the_history_stay_cached()
    {
        Open("A");
        var p = Open("P");
        Open("B");
        for (var i = 0; i < 30; i++)
        {
            Define("S" + i);
            Open("S" + i);
            Screens.CloseUI("S" + i);
        }

        Assert.True(History.IsInHistoryList(p));
        Assert.Same(p, Open("P"));
    }

    private static string Describe(UIOpenRecord record)
    {
        var subs = new List<string>();
        while (record.PopSubUI() is { } sub)
            subs.Insert(0, sub.uiName);
        return record.uiName + (subs.Count > 0 ? $"{{{string.Join(' ', subs)}}}" : "");
    }
}
