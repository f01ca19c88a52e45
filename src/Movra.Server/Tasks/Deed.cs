namespace Movra.Server;

// Deeds in other systems, which daily tasks, growth tasks and achievements count.
internal static partial class Deed
{
    /// <summary>Emptying buildings that produce resources; the amount is the number of buildings.</summary>
    public const string Harvest = "harvest";

    /// <summary>Winning a level of the campaign, or sweeping it (winning without a fight).</summary>
    public const string CampaignWon = "campaign";

    /// <summary>Attacking a level of the campaign or a lair, whether the fight is won or lost.</summary>
    public const string CampaignFight = "campaign_fight", LairAttack = "lair_attack";

    public const string IdleReward = "idle_reward";
    public const string Arena = "arena";

    /// <summary>Drawing heroes or items in the tavern.</summary>
    public const string Draw = "draw";

    /// <summary>Claiming a reward for the time online.</summary>
    public const string OnlineReward = "online_reward";

    /// <summary>Helping allies.</summary>
    public const string Help = "help";

    /// <summary>Donating to the alliance's technology.</summary>
    public const string Donate = "donate";

    /// <summary>Writing a line in the alliance's chat.</summary>
    public const string AllianceChat = "alliance_chat";

    /// <summary>Bringing home resources from the map or from a defeated city; the target is the resource.</summary>
    public const string Gather = "gather", Plunder = "plunder";

    /// <summary>Defeating monsters and lairs; the target is their level.</summary>
    public const string Hunt = "hunt", LairDefeated = "lair";

    /// <summary>Starting a city buff; the target is the item that gives it.</summary>
    public const string CityBuff = "city_buff";

    public const string Alchemy = "alchemy";
    public const string Rename = "rename";
    public const string EnterMap = "enter_map";

    /// <summary>Activities with companions: searching the street, visiting, dancing and playing the cup game.</summary>
    public const string LoverSearch = "lover_search", LoverVisit = "lover_visit", LoverDance = "lover_dance",
        LoverGame = "lover_game";
}
