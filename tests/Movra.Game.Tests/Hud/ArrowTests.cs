/*
 * Checks where the arrow points, which clicks its mask lets through and when it goes away. Most
 * steps go through ArrowManager, whose state is static, and need some game time before the result
 * can be read. PointAt and Click therefore run the host after they act. The queue tests instead
 * change the player's data and let the main screen itself choose the target.
 */
using System.Numerics;
using Movra.Engine.Preferences;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Hud;

/// <summary>
/// Tests the arrow that points at widgets of the main screen. The castle has level 5, so that the arrow for new players
/// doesn't appear.
/// </summary>
public sealed class ArrowTests : MainScreenTest
{
    /// <summary>
    /// The uid of 7 is the prefix of the preference keys that the test of the hints reads.
    /// </summary>
    public ArrowTests() => OpenMainScreen("""{"lord":{"uid":"7"},"maincity":{"building_list":{"1":{"build_lv":5}}}}""");

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void Masked_arrow_blocks_clicks_outside_its_target(int maskType)
    {
        var clicks = new List<string>();
        // Both widgets write to one list, so the last assertion checks which clicks arrived and in
        // which order.
        foreach (var name in (string[])["vipLevel", "chat_area"])
            Main.xSubObject(name).SetListener(() => clicks.Add(name));
        PointAt("vipLevel", maskType);

        // With mask type 0 this click reaches the chat area and removes the arrow. With 1 or 2 it
        // is swallowed and the arrow stays until its own target is clicked.
        Click("chat_area");
        Assert.Equal(maskType == 0 ? null : "vipLevel", ArrowManager.GetNameArrowShow());
        Click("vipLevel");
        Assert.Null(ArrowManager.GetNameArrowShow());
        Assert.Equal(maskType == 0 ? ["chat_area", "vipLevel"] : ["vipLevel"], clicks);
    }

    [Fact]
    public void Last_target_of_a_frame_wins_and_setting_it_again_changes_nothing()
    {
        // No frame runs between this call and the next, so both compete for the same frame.
        ArrowManager.ShowArrowAtObj(Main.FindChild("chat_area"), ArrowDirection.NONE, "", 0, null);
        PointAt("vipLevel", 0, "Here");
        // The target is the same as before, so neither the new text nor the mask may take effect.
        PointAt("vipLevel", 1, "There");

        Assert.Equal("vipLevel", ArrowManager.GetNameArrowShow());
        Assert.Equal("Here", ArrowManager.arrowObj!.GetWidget<Label>("msg").Text);
        Assert.False(ArrowManager.arrowObj!.Need("bg").ActiveSelf);

        ArrowManager.ShowArrowAtPos(Main.Object, Vector3.Zero, ArrowDirection.NONE, "", 1, JsonTree.Create("type", 1));
        Assert.Equal(("other", null), (ArrowManager.GetNameArrowShow(), ArrowManager.GetArrowExtJsonTree()));
    }

    [Theory]
    [InlineData("chat_area", 0)]
    [InlineData("LordIcon", 180)]
    public void Arrow_is_below_its_target_where_there_is_no_space_above(string target, float angle)
    {
        PointAt(target, 0);
        // The sign is dropped because 180 and -180 degrees are the same direction.
        Assert.Equal(angle, MathF.Abs(ArrowManager.arrowObj!.Need("arrowPre").Transform.LocalEulerAngles.Z), 1f);
    }

    [Fact]
    public void Arrow_points_at_a_busy_builders_button_until_an_event_hides_it()
    {
        // This value is static, so one left by another test could influence which item gets the
        // arrow.
        XQueueItemBase.curArrowType = XQueueItemBase.QueueItemType.None;
        Store.UpdatePropertySet(
            new JsonTree { ["maincity.queue.1"] = JsonTree.Create("time", Now + 5000, "build_idu", "41") });
        Host.Run(1.5f);
        Assert.Equal(XQueueCell.ActionButton, ArrowManager.GetNameArrowShow());

        // Type 2 doesn't match the builder's arrow, which has type 1, so this event must leave it
        // alone.
        Player.FireEvent(CommonEventName.Show_Main_Queue_Item_Arrow, JsonTree.Create("isShow", false, "type", 2));
        Assert.NotNull(ArrowManager.GetNameArrowShow());
        Player.FireEvent(CommonEventName.Show_Main_Queue_Item_Arrow, JsonTree.Create("isShow", false, "type", 1));
        Main.UpdateQueueList();
        Host.Run(1.5f);
        Assert.Null(ArrowManager.GetNameArrowShow());
    }

    [Fact]
    public void While_construction_and_research_run_the_arrow_points_at_each_once()
    {
        // The research is first stored as not running, so that the next change starts it while the
        // screen is open.
        SetResearchEnd(0);
        Host.Run(0.2f);
        SetResearchEnd(Now + 5000);
        Store.UpdatePropertySet(
            new JsonTree { ["maincity.queue.1"] = JsonTree.Create("time", Now + 5000, "build_idu", "41") });
        var shown = new List<int>();
        // Two updates beyond the two running works prove that neither gets a second arrow:
        // research gives 2, construction 1, then nothing gives 0.
        for (var update = 0; update < 4; update++)
        {
            Host.Run(1.5f);
            shown.Add(ArrowManager.GetArrowExtJsonTree()?.GetInt("type") ?? 0);
            ArrowManager.RemoveArrow();
            Main.UpdateQueueList();
        }
        Assert.Equal([2, 1, 0, 0], shown);

        void SetResearchEnd(int time) => Store.UpdatePropertySet(new JsonTree
        {
            ["maincity.building_list.20"] =
                JsonTree.Create("build_id", "B19", "build_lv", 1, "tech_id", "FARMING", "tech_lv", 1, "end_time", time),
        });
    }

    [Fact]
    public void Next_click_completes_a_hint_and_the_hints_that_depend_on_it()
    {
        // Completing a also completes b, which depends on it, while c is independent and stays at
        // 0.
        Files.Add("config/guide_weak3D.json", """{"a":{"id":"a"},"b":{"id":"b","depend_id":"a"},"c":{"id":"c"}}""");
        ArrowManager.ShowArrowByWeakGuide(Main.FindChild("vipLevel"), ConfigManager.Row("guide_weak3D", "a"), "auto");
        Host.Run(0.1f);
        PointerEvents.Current.Click(new Vector2(400, 500));

        Assert.Equal([1, 1, 0], "abc".Select(id => PreferenceStore.Current.GetInt($"7_weak_guide_{id}_0")));
    }

    private void PointAt(string target, int maskType, string text = "")
    {
        ArrowManager.ShowArrowAtObj(Main.FindChild(target), ArrowDirection.NONE, text, maskType, null);
        Host.Run(0.1f);
    }

    private void Click(string widget)
    {
        // A viewport point is a fraction of the screen, so it is scaled to pixels: 0.5 at a width
        // of 800 gives 400.
        var viewportPoint = GlobalManager.uiCamera.WorldToViewport(Main.xSubObject(widget).GetPosition());
        PointerEvents.Current.Click(
            new Vector2(viewportPoint.X * GlobalManager.uiCamera.PixelWidth,
                viewportPoint.Y * GlobalManager.uiCamera.PixelHeight));
        Host.Run(0.1f);
    }
}
