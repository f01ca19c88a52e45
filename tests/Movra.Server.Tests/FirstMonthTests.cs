using Xunit.Abstractions;

namespace Movra.Server.Tests;

/// <summary>
/// Simulates a player's first month. He visits the game three times a day, never pays, and saves his diamonds.
/// </summary>
public class FirstMonthTests(ITestOutputHelper output)
{
    private const int Days = 30, VisitsADay = 3, Week = 7;

    [Fact]
    public async Task A_month_without_paying_completes_every_task_and_every_week_brings_progress()
    {
        await using var game = await TestGame.Start();
        var bot = new NewPlayerBot(game, usesSeveralSpeedUps: true);
        var dailyProgress = new List<(string Name, long Value)[]>();
        for (var day = 1; day <= Days; day++)
        {
            for (var visit = 0; visit < VisitsADay; visit++, game.Advance(Calendar.SecondsPerDay / VisitsADay))
                await bot.PlayVisit(isFirstOfDay: visit == 0);
            dailyProgress.Add(
            [
                ("castle", bot.CastleLevel), ("lord", bot.PlayerData.Int("lord.lv")),
                ("campaign", bot.CampaignLevel),
                ("islands", bot.PlayerData.Int("highAttack.pass")), ("heroes", bot.Team.Sum(hero => hero.Level)),
                ("studies", bot.PlayerData.At("techView.tech").Amounts().Sum(technology => technology.Amount)),
                ("soldiers", bot.PlayerData.At("soldier_list").Members().Sum(kind => kind.Value.Long("sum"))),
                ("diamonds", bot.PlayerData.Long("user_info.score.D")),
            ]);
            output.WriteLine($"day {day}: {string.Join(' ', dailyProgress[^1])} {string.Join(' ', bot.TaskIds)}");
        }

        Expect.None(bot.TaskIds);
        Expect.None(bot.SuccessCounts.Where(action => action.Value == 0).Select(action => action.Key));
        Assert.InRange(bot.CastleLevel, 18, 26);
        for (var day = Week; day < Days; day++)
            foreach (var (before, now) in dailyProgress[day - Week].Zip(dailyProgress[day]))
                Assert.True(now.Value > before.Value, $"{now.Name} stood still in the week up to day {day + 1}");
    }
}
