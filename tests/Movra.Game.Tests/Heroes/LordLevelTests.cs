using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Heroes;

public sealed class LordLevelTests() : PlayerTest("""{"bagView":{"item_list":{"LEXP2":1}}}""")
{
    [Fact]
    public void A_new_level_shows_the_features_that_it_unlocks()
    {
        Game.GotoState("City", true, new JsonTree());
        WaitFor(() => Game.currentState!.isStartOK);
        Assert.False(Player.GetFeatureController().CheckFeatureIsUnlock("ACTIVITY"));
        Items.UseItems("LEXP2", 1, null);
        var levelUpScreen = Screen("LordLevelUpUI");
        Click(levelUpScreen.xWidget<XList>("FunctionList").Single().Object.Need("Icon"));
        Assert.False(IsOpen("LordLevelUpUI"));
        Assert.Equal(Localization.Get("word_ACTIVITY"),
            Screen("FlowNewFunctionUI").xWidget<XList>("FunctionList").Single().GetWidget<Label>("Label").Text);
        WaitFor(() => !IsOpen("FlowNewFunctionUI"));
        Assert.DoesNotContain(Logged, static line => line.Kind >= Engine.LogSeverity.Error);
    }
}
