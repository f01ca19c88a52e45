using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Heroes;

public sealed class CaptiveTests() : PlayerTest($$$"""
    {"lord":{"lordState":5,"jail":{"uid":"9","status":2,"eTime":{{{DateTimeOffset.UtcNow.ToUnixTimeSeconds() + 9000}}} } } }
    """)
{
    private const int Poisoned = 3;

    [Fact]
    public void Poison_is_bought_by_the_button_that_offers_it()
    {
        UIMgr.instance.ShowUI("LordInfoUI");
        Click(Screen("LordInfoUI"), "SpeedDiedBtn");
        Click(Screen("ResetLordGeniusUI"), "ResetBtn");
        WaitFor(() => Store.GetInt("lord.jail.status") == Poisoned);
        Assert.Equal((900, 0), (Owned("D"), Owned("POISON")));
    }
}
