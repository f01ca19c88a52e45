/*
 * Lets the test's own player attack a city that DefenderBot runs in a second client program. The
 * test follows the bot through the lines it prints: first the training times and the army, then
 * the castle's position, which becomes the target of the march. The bot's last line must name the
 * attacker.
 */
using Movra.Engine.Tests.Drawing;

namespace Movra.Game.Tests.City;

/// <summary>
/// A bot prepares its city for an attack in a second client program, and the test's own player then attacks it.
/// </summary>
public sealed class DefenderTests() : ServerTest("""
    {"user_info":{"score":{"D":90000,"S":90000,"W":90000,"R":90000,"G":90000}},"bagView":{"item_list":{"SPD1":50}},"highAttack":{"pass":1},
     "maincity":{"building_list":{"1":{"build_lv":12},"3":{"build_lv":9},"41":{"build_lv":8},
       "8":{"build_id":"B38","build_idu":"8","build_lv":2},"20":{"build_id":"B19","build_idu":"20","build_lv":2}}},
     "soldier_list":{"S1":{"soldier_id":"S1","sum":107,"curnum":100,"hurt":7}},"churchView":{"water":40,"soul_list":{"S6":5}}}
    """)
{
    protected override bool HasNpcActivity => false;

    [WindowFact]
    public void A_player_researches_trains_heals_builds_traps_and_is_warned_of_an_attack()
    {
        var attacker = EnterGame();
        using var defender = new SecondClient(DefenderBot.Scenario, Server.Address);

        Assert.Equal("09:30 09:19", defender.WaitForLine(DefenderBot.TrainingTimesPrefix, WaitFor));
        // S1 starts at 100, loses 10 by upgrade and regains 7 healed: 97. S6 gets 30 trained, 10
        // upgraded and 5 revived: 45. With 12 traps, the line reads "97 45 12".
        Assert.Equal($"{100 - 10 + 7} {30 + 10 + 5} 12", defender.WaitForLine(DefenderBot.ArmyCountsPrefix, WaitFor));
        var castlePosition =
            Array.ConvertAll(defender.WaitForLine(DefenderBot.CastlePositionPrefix, WaitFor).Split(' '), int.Parse);
        attacker.GetWorldController().ReqMarchOut(
            1, castlePosition[0], castlePosition[1], MARCH_TP.MARCH_TP_ATK_PLAYER, null,
            JsonTree.Parse("""{"soldier": [{"k": "S1", "v": "10"}]}"""));
        Assert.Equal(attacker.GetPropController().GetString("lord.name"),
            defender.WaitForLine(DefenderBot.AttackerNamePrefix, WaitFor));
    }
}
