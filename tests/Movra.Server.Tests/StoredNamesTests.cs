/*
 * Compares three fixed lists of names with what reflection finds in the server's assembly:
 * features that set up world data, march handlers and scheduled methods. The single test gathers
 * each set and passes it to AssertNames, which sorts both sides, so that only the content counts
 * and not the order. A renamed, removed or added name therefore fails the test until the list
 * agrees.
 */
namespace Movra.Server.Tests;

/// <summary>
/// Databases contain the names of these classes and methods. Add new names here, but never change an existing one.
/// Otherwise armies wouldn't return, scheduled jobs wouldn't run, and existing worlds would be initialized twice.
/// </summary>
public class StoredNamesTests
{
    private const string FeaturesWithWorldData = """
        AccountsFeature AllianceLife AllianceServices AlliancesFeature LordsFeature Population TerritoryFeature
        TimeFeature WondersFeature
        """;

    private const string MarchHandlers = """
        AttackMarch AttackSiteMarch BuildMarch CampMarch CentreMarch DefendSiteMarch GatherMarch GuardWonderMarch
        HuntMarch JoinBuildingMarch JoinRallyMarch LeadWonderMarch RallyMarch ReinforceMarch ScoutMarch StationMarch
        StormWonderMarch TransportMarch
        """;

    private const string ScheduledMethods = """
        AcceptApplications AnswerFriendApplications AnswerProposal AnswerSuit AttendWedding AwardEvent AwardExpedition
        AwardFestival AwardHonour AwardInvasion AwardJigsaw AwardPeriodEvent AwardPersonal AwardRebellion AwardWar
        CastSeededVotes CloseRift ComeToSite EndHelpRequest EndImpeachment EndLeg EndStay EndWhatIsOver ExpireProposal
        Fall HeraldDay NextHabit NextRecruit RebelsArrive Regrow RivalStorms SeededAlliesJoin SeededLordAsks
        SeededLordPays SendGatherers SendRebels SettleArena StrikeBack TechChanged UpdateSite WonderHeld
        """;

    [Fact]
    public void Names_stored_in_databases_never_change()
    {
        var types = typeof(Feature).Assembly.GetTypes().Where(static type => !type.IsAbstract).ToList();
        // A feature counts only if it declares InitializeWorld itself. One that merely inherits
        // the method has another DeclaringType and is left out.
        AssertNames(FeaturesWithWorldData, types.Where(static type =>
            type.IsSubclassOf(typeof(Feature))
            && type.GetMethod(nameof(Feature.InitializeWorld))!.DeclaringType == type));
        AssertNames(MarchHandlers, types.Where(static type => type.IsSubclassOf(typeof(MarchHandler))));
        AssertNames(ScheduledMethods, AttributedMethods.Find<ScheduledAttribute, Action<Transaction, string>>().Keys);
    }

    private static void AssertNames(string storedNames, IEnumerable<Type> types) =>
        AssertNames(storedNames, types.Select(type => type.Name));

    /// <summary>
    /// A null separator splits at any white space, line breaks included, so the lists can be
    /// wrapped freely. Duplicates aren't merged: two types with the same name would need two
    /// entries.
    /// </summary>
    private static void AssertNames(string storedNames, IEnumerable<string> names) => Assert.Equal(
        storedNames.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries).Order(StringComparer.Ordinal),
        names.Order(StringComparer.Ordinal));
}
