namespace Movra.Game.Tests.Events;

public sealed class PhysicsLevelTests() : EventTest("""{"dungeonView": {"dungeon": "BR3_10"}}""")
{
    [Theory]
    [InlineData(1, "lava", "gold")]
    [InlineData(2, "gate", "water gate")]
    [InlineData(3, "gold", "water lava gold")]
    [InlineData(4, "lava", "ramp lava")]
    [InlineData(5, "water lava gate", "lava water gate")]
    public void Level_is_lost_by_the_wrong_pins_and_won_by_the_right_ones(int level, string wrongPins, string rightPins)
    {
        var screen = $"PhyGame_{level}UI";
        EnterGame();
        var diamonds = Store.GetInt("user_info.score.D");
        UIPhyGameBase.Show(level);

        Pull(wrongPins);
        Tap(UIPhyGameResult.Screen, "retry");
        Pull(rightPins);
        if (level == 2)
        {
            Assert.True(UIMgr.instance.IsUIActive("LoverGuideUI"));
            UIMgr.instance.CloseUI("LoverGuideUI");
        }
        Tap(UIPhyGameResult.Screen, "OK");

        Assert.False(PhyGameController.IsPhyGaming);
        Assert.Equal(diamonds + ConfigManager.Row("jiemi_reward", $"{level}").GetInt("reward.D"),
            Store.GetInt("user_info.score.D"));

        void Pull(string pins)
        {
            foreach (var pin in pins.Split(' '))
                Tap(screen, pin + "/pin");
        }
    }
}
