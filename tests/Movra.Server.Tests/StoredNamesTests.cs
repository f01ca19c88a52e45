namespace Movra.Server.Tests;

/// <summary>
/// Players' databases hold the names of these classes and methods. Under another one, armies wouldn't come home, what
/// was due wouldn't happen, and a world would be founded twice. A new name is added here; none is changed.
/// </summary>
public class StoredNamesTests
{
    private const string Founded = """
        AccountsFeature AllianceLife AllianceServices AlliancesFeature LordsFeature Population TerritoryFeature
        TimeFeature WondersFeature
        """;

    private const string Marches = """
        AttackMarch AttackSiteMarch BuildMarch CampMarch CentreMarch DefendSiteMarch GatherMarch GuardWonderMarch
        HuntMarch JoinBuildingMarch JoinRallyMarch LeadWonderMarch RallyMarch ReinforceMarch ScoutMarch StationMarch
        StormWonderMarch TransportMarch
        """;

    private const string Due = """
        AcceptApplications AnswerFriendApplications AnswerProposal AnswerSuit AttendWedding AwardEvent AwardExpedition
        AwardFestival AwardHonour AwardInvasion AwardJigsaw AwardPeriodEvent AwardPersonal AwardRebellion AwardWar
        CastSeededVotes CloseRift ComeToSite EndHelpRequest EndImpeachment EndLeg EndStay EndWhatIsOver ExpireProposal
        Fall HeraldDay NextHabit NextRecruit RebelsArrive Regrow RivalStorms SeededAlliesJoin SeededLordAsks
        SeededLordPays SendGatherers SendRebels SettleArena StrikeBack TechChanged UpdateSite WonderHeld
        """;

    [Fact]
    public void Names_that_databases_hold_stay()
    {
        var types = typeof(Feature).Assembly.GetTypes().Where(static type => !type.IsAbstract).ToList();
        Check(Founded, types.Where(static type =>
            type.IsSubclassOf(typeof(Feature))
            && type.GetMethod(nameof(Feature.InitializeWorld))!.DeclaringType == type));
        Check(Marches, types.Where(static type => type.IsSubclassOf(typeof(MarchHandler))));
        Check(Due, AttributedMethods.Find<ScheduledAttribute, Action<Transaction, string>>().Keys);
    }

    private static void Check(string stored, IEnumerable<Type> types) => Check(stored, types.Select(type => type.Name));

    private static void Check(string stored, IEnumerable<string> names) => Assert.Equal(
        stored.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries).Order(StringComparer.Ordinal),
        names.Order(StringComparer.Ordinal));
}
