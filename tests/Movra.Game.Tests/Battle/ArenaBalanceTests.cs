/*
 * Measures the balance of arena fights by playing many of them without graphics and counting
 * outcomes. For each seed, one fight of equal teams must last a normal time, and one against a
 * stronger team shows whether the weaker one wins. Single odd fights are tolerated, since only the
 * totals are checked.
 */
using System.Runtime.InteropServices;

namespace Movra.Game.Tests.Battle;

public sealed class ArenaBalanceTests : BattleTest
{
    private const int FightCount = 30, TeamSize = 5;

    /// <summary>
    /// Lets random teams fight. Both parameters contain the heroes' level, quality and number of stars. The second set
    /// of values gives a team about twice the power of the first.
    /// </summary>
    [Theory]
    [InlineData("20 1 4", "32 2 5")]
    [InlineData("40 2 5", "58 4 1")]
    [InlineData("60 4 2", "86 5 4")]
    public void Equal_teams_fight_for_20_to_60_seconds_and_twice_the_power_wins(string stats, string strongerStats)
    {
        // All three stat strings have six characters, so each case draws the same sequence of
        // teams and a failure can be repeated.
        var (random, ids) = (new Random(stats.Length), ConfigManager.Table("hero").GetKeys());
        var (normalFights, upsets) = (0, 0);
        for (uint seed = 1; seed <= FightCount; seed++)
        {
            LoadBattle(CreateTeam(stats), CreateTeam(stats), seed);
            normalFights += PlayToEnd().GetInt("use_time") is >= 20 and <= 60 ? 1 : 0;
            LoadBattle(CreateTeam(strongerStats), CreateTeam(stats), seed);
            upsets += PlayToEnd().GetString("result") == "success" ? 0 : 1;
        }
        // At least 24 of the 30 equal fights must have a normal length.
        Assert.True(normalFights >= FightCount * 4 / 5,
            $"only {normalFights} of {FightCount} equal fights last 20 to 60 seconds");
        Assert.InRange(upsets, 0, 1);

        JsonTree CreateTeam(string teamStats)
        {
            // Shuffles the key list in place. CreateHeroes reads the first five ids at once, so
            // the next shuffle can't change a finished team.
            random.Shuffle(CollectionsMarshal.AsSpan(ids));
            var (side, values) = (CreateHeroes(ids.Take(TeamSize)), teamStats.Split(' '));
            foreach (var hero in side.GetSubJsonTreeList("heros"))
            {
                var (id, level) = (hero.GetString("id"), int.Parse(values[0], null));
                hero.Merge(JsonTree.Create("lv", level, "quality", int.Parse(values[1], null),
                    "star", int.Parse(values[2], null)));
                foreach (var skill in SkillController.GetSkillsIDs(hero))
                    if (SkillController.getSkillUnlockLvById(id, level, skill) is > 0 and var skillLevel)
                        hero.SetInt("skills." + skill, skillLevel);
            }
            return side;
        }
    }
}
