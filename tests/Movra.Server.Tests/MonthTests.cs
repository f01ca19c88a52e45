/*
 * Lets NewPlayerBot play 30 days and takes a snapshot of its progress after each. The checks
 * follow the loop, so the output shows the whole month even if one of them fails.
 */
using Xunit.Abstractions;

namespace Movra.Server.Tests;

/// <summary>
/// Simulates a player's first month. He visits the game three times a day, never pays, and saves his diamonds.
/// </summary>
public class MonthTests(ITestOutputHelper output)
{
    private const int Days = 30, VisitsADay = 3, Week = 7;

    [Fact]
    public async Task A_month_without_paying_completes_every_task_and_every_week_brings_progress()
    {
        await using var game = await TestGame.Start();
        var player = new NewPlayerBot(game, usesStacks: true);
        var days = new List<(string Name, long Value)[]>();
        for (var day = 1; day <= Days; day++)
        {
            // Time advances in the loop's step, thus also after the last visit, and three steps
            // make a day.
            for (var visit = 0; visit < VisitsADay; visit++, game.Advance(Calendar.Day / VisitsADay))
                await player.PlayVisit(isFirstOfDay: visit == 0);
            days.Add(
            [
                ("castle", player.CastleLevel), ("lord", player.Data.Int("lord.lv")),
                ("campaign", player.CampaignLevel),
                ("islands", player.Data.Int("highAttack.pass")), ("heroes", player.Team.Sum(hero => hero.Level)),
                ("studies", player.Data.At("techView.tech").Amounts().Sum(study => study.Amount)),
                ("soldiers", player.Data.At("soldier_list").Members().Sum(kind => kind.Value.Long("sum"))),
                ("diamonds", player.Data.Long("user_info.score.D")),
            ]);
            output.WriteLine($"day {day}: {string.Join(' ', days[^1])} {string.Join(' ', player.Tasks)}");
        }

        Expect.None(player.Tasks);
        // A count of 0 marks an action that was tried but always refused.
        Expect.None(player.Successes.Where(action => action.Value == 0).Select(action => action.Key));
        // Catches progress that is too fast as well as too slow.
        Assert.InRange(player.CastleLevel, 18, 26);
        // Compares each day with the one a week earlier, starting with day 8 against day 1. Zip
        // pairs values by position, and equal values fail.
        for (var day = Week; day < Days; day++)
            foreach (var (before, now) in days[day - Week].Zip(days[day]))
                Assert.True(now.Value > before.Value, $"{now.Name} stood still in the week up to day {day + 1}");
    }
}
