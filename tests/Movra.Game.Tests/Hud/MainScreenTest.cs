/*
 * Opens the main screen on a small default player for the tests derived from it. OpenMainScreen
 * must run before Player, Store or Main is used.
 */
using Movra.Engine.Widgets;
using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.Hud;

/// <summary>Base class of tests of the main screen.</summary>
public abstract class MainScreenTest : GameTest
{
    private readonly ManualClock _clock = new();

    protected SceneObject Player { get; private set; } = null!;

    protected PropController Store => Player.GetPropController();

    protected UIMain Main { get; private set; } = null!;

    protected static int Now => TimeMgr.instance.GetTimeStamp();

    public override void Dispose()
    {
        base.Dispose();
        _clock.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Runs the game and advances the calendar clock by the given number of seconds.</summary>
    protected void Advance(int seconds)
    {
        // Moves both clocks in steps of one second, so that they stay together and the game sees
        // each second in between.
        for (var i = 0; i < seconds; i++)
        {
            _clock.Advance(1);
            Host.Run(1);
        }
    }

    protected void OpenMainScreen(string additionalData = "{}")
    {
        var data = JsonTree.Parse("""
            {"lord":{"lv":5,"name":"Wulf"},"user_info":{"score":{"D":1250,"W":50}},
             "maincity":{"building_list":{"1":{"build_id":"B1","build_lv":2},"41":{"build_id":"B7","build_lv":3}},"queue":{}}}
            """)!;
        // Defaults that the additional data doesn't mention remain: a test that gives only a queue
        // still has building 41.
        data.Replace(JsonTree.Parse(additionalData)!);
        Player = CreatePlayer(data);
        // False opens the city, true the world map.
        UIMain.Show(false);
        Host.Run(0.2f);
        Main = UIMgr.instance.GetUI("UIMainUI")!.Need<UIMain>();
    }

    protected string TextOf(string widget) => Main.xLabel(widget).Text;

    protected List<string> GetQueueTexts() =>
        [.. Main.xWidget<XList>("BuildQueueList").children.Select(cell => cell.GetWidget<Label>("name").Text)];
}
