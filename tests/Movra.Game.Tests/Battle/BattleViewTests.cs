/*
 * Checks what the player sees around a battle: the camera, screen effects, floating texts and loot
 * boxes. Tests of the camera and effects load a battle against monsters, run frames and then
 * inspect the scene. Tests of texts and boxes need no battle and create their objects directly.
 * Simulated time passes only while Host runs frames, so each check depends on the frames run
 * before it.
 */
using System.Numerics;
using Movra.Engine.Drawing;
using Movra.Engine.Widgets;
namespace Movra.Game.Tests.Battle;

public sealed class BattleViewTests : BattleTest
{
    [Fact]
    public void Camera_keeps_all_units_in_view_and_follows_them_again_after_a_shake()
    {
        LoadBattle(CreateHeroes("H1", "H2", "H4", "H6", "H21"), CreateMonsters("forest_4"));
        var camera = GlobalManager.cameraController;
        // The shake has a keep time of 0.2 seconds, so the checks after each full second also
        // cover the time after it.
        camera.GotoState("Shake", JsonTree.Create("intensity", new List<float> { 0.3f }, "keep_time", 0.2f));
        for (var second = 0; second < 4; second++)
        {
            Host.Run(1);
            // The vertical range is narrower than the horizontal one: a unit at a height of 0.1 is
            // on the screen but still fails.
            Assert.All(Battle.AllUnits(), unit => Assert.True(
                GlobalManager.mainCamera!.WorldToViewport(
                    unit.GetPosition()) is { X: > 0 and < 1, Y: > 0.2f and < 0.85f }));
        }
        RunUntil(() => camera.current_state is CameraFollowFormationState);
    }

    [Fact]
    public void Battle_waits_until_the_loading_clouds_disappear()
    {
        LoadBattle(CreateHeroes("H1"), CreateMonsters("forest_4"));
        UICloudLoading.Show(true, null);
        // One frame is enough to show the pause: the battle is loaded, yet its tick count must
        // still be 0 while the clouds cover the screen.
        Host.RunFrame(FrameSeconds);
        Assert.Equal((true, 0), (UICloudLoading.IsCoveringScreen, Battle.tickCount));
        RunUntil(() => Battle.tickCount > 0);
        Assert.False(UICloudLoading.IsCoveringScreen);
    }

    [Fact]
    public void Camera_stays_within_the_field_when_the_winners_stand_at_its_end()
    {
        LoadBattle(CreateHeroes("H1", "H2"), CreateMonsters("forest_4"));
        var (fieldEnd, hasCelebrated) = (Game.FindObject(BattleState.OPP_SPAWN_POINT)!.GetPosition(), false);
        // Puts the winners one unit before the enemies' spawn point, so a camera that simply kept
        // its distance to them could leave the field.
        foreach (var hero in Battle.aPlayerFormation!)
            hero.SetPosition(fieldEnd - Vector3.UnitZ);
        Battle.aPlayerFormation.PlayWinAnimation(_ => hasCelebrated = true);
        RunUntil(() => hasCelebrated);
        Assert.InRange(GlobalManager.mainCamera!.Transform.Position.Z, 0, fieldEnd.Z + 0.5f);
    }

    [Fact]
    public void Scene_is_bright_again_when_the_fight_ends_during_a_rage_skill()
    {
        LoadBattle(CreateHeroes("H1", "H2"), CreateMonsters("forest_4"));
        // Dims the screen directly, so the test doesn't depend on a hero using a rage skill before
        // the fight ends.
        ScreenEffectManager.instance.ShowScreenDimmed(true);
        var dimmer = ScreenEffectManager.instance.Object.GetComponentInChildren<DimmerScreenEffect>()!;
        RunUntil(() => Battle.battleState == BATTLE_STATE.END);
        Assert.False(dimmer.Object.ActiveSelf);
    }

    [Fact]
    public void No_dead_unit_stands_in_the_close_up_after_a_fight_without_graphics()
    {
        // Set before loading, so that the units are also created in this mode. RunUntil leaves it
        // on, and the fight advances in steps of 1/30 second.
        BattleMgr.instance.SetIsNoGraphics(true);
        LoadBattle(CreateHeroes("H1", "H2"), CreateMonsters("forest_4"));
        RunUntil(() => Battle.battleState == BATTLE_STATE.END);
        var dead = Battle.AllUnits().Where(static unit => unit.IsDead()).ToList();
        // Without a dead unit, the next check would pass on an empty list and prove nothing.
        Assert.NotEmpty(dead);
        Assert.DoesNotContain(dead.SelectMany(static unit => unit.GetComponentsInChildren<Renderer>()),
            static renderer => renderer.Enabled);
    }

    [Fact]
    public void Newer_texts_push_older_ones_up_and_all_disappear_with_their_unit()
    {
        var textController = new SceneObject("texts", GlobalManager.hudRoot).AddComponent<FlowTextController>();
        textController.AddText("old", "flow_buf", "", 30, 0);
        textController.AddText("new", "flow_buf", "", 30, 0);
        textController.AddText("late", "flow_buf", "", 30, 9);
        Host.Run(0.5f);
        var labels = GlobalManager.hudRoot.GetComponentsInChildren<Label>(false);
        // The first label must be higher than the second by the second's height, give or take 0.5.
        // With a height of 30, a difference of 29.5 to 30.5 passes.
        Assert.Equal(labels[1].Height, labels[0].Transform.LocalPosition.Y - labels[1].Transform.LocalPosition.Y, 0.5f);
        textController.Object.SetActive(false);
        Assert.Empty(GlobalManager.hudRoot.GetComponentsInChildren<Label>(false));
    }

    /// <summary>
    /// When there is no room for all texts, some stay invisible instead of overlapping: of nine
    /// long texts only five have an alpha above 0.
    /// </summary>
    [Theory]
    [InlineData("1234", 2, 2)]
    [InlineData("Attack +35%", 9, 5)]
    public void Texts_of_units_that_stand_close_together_never_overlap(string text, int unitCount, int visibleCount)
    {
        for (var i = 0; i < unitCount; i++)
            new SceneObject(text, GlobalManager.hudRoot).AddComponent<FlowTextController>().AddText(text,
                "flow_buf", "", 30, 0);
        Host.Run(0.3f);
        var labels = GlobalManager.hudRoot.GetComponentsInChildren<Label>(false)
            .FindAll(static label => label.Alpha > 0);
        Assert.Equal(visibleCount, labels.Count);
        // Compares each pair once, which makes 10 pairs for five labels.
        foreach (var (label, other) in labels.SelectMany((label, i) =>
            labels.Skip(i + 1).Select(other => (label, other))))
        {
            var distance = Vector3.Abs(label.Transform.LocalPosition - other.Transform.LocalPosition);
            // Being apart on one axis is enough. All labels show the same text, so one label's
            // size serves for both, and an overlap of less than one unit is accepted.
            Assert.True(distance.X > label.Width - 1 || distance.Y > label.Height - 1, $"{distance}");
        }
    }

    [Fact]
    public void Every_box_is_opened_once()
    {
        var openedBoxes = new List<string>();
        var itemBox = ObjectBuilder.CreateBox(new JsonTree(), Vector3.One, Quaternion.Identity,
            () => openedBoxes.Add("item"))!;
        ObjectBuilder.CreateMoneyBox(5, Vector3.One, Quaternion.Identity, () => openedBoxes.Add("money"));
        ObjectBuilder.CreateExploreBox("chest", Vector3.One, Quaternion.Identity, true, _ =>
            openedBoxes.Add("explore"));
        // Only the item box is clicked. The other two must open by themselves within the six
        // seconds, and the clicked one must not open again.
        itemBox.Need<BoxController>().OnClick();
        Host.Run(6);
        // Compares the whole list, so a second opening or another order fails. The money box opens
        // last although it was created before the chest.
        Assert.Equal(["item", "explore", "money"], openedBoxes);
        Assert.Empty(Host.Scenes.FindAllWithTag("Box"));
    }
}
