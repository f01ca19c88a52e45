/*
 * Walks a jailed lord through the screens that buy and use poison, then checks the jail status and
 * the balances left.
 */
using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Heroes;

/// <summary>
/// The time is computed when the test runs, so that it still lies 9000 seconds ahead.
/// </summary>
public sealed class CaptiveTests() : PlayerTest($$$"""
    {"lord":{"lordState":5,"jail":{"uid":"9","status":2,"eTime":{{{DateTimeOffset.UtcNow.ToUnixTimeSeconds() + 9000}}} } } }
    """)
{
    private const int Poisoned = 3;

    [Fact]
    public void A_captive_can_buy_and_take_poison()
    {
        UIMgr.instance.ShowUI("LordInfoUI");
        Click(Screen("LordInfoUI"), "SpeedDiedBtn");
        Click(Screen("ResetLordGeniusUI"), "ResetBtn");
        WaitFor(() => Store.GetInt("lord.jail.status") == Poisoned);
        Assert.Equal((900, 0), (GetOwnedCount("D"), GetOwnedCount("POISON")));
    }
}
