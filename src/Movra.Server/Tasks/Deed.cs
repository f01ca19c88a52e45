namespace Movra.Server;

// What daily tasks, growth tasks and achievements count of other systems.
internal static partial class Deed
{
    /// <summary>One for each building that was emptied.</summary>
    public const string Harvest = "harvest";

    /// <summary>A level of the campaign was won or swept.</summary>
    public const string Campaign = "campaign";

    /// <summary>Attempts, won or lost.</summary>
    public const string CampaignFight = "campaign_fight", LairAttack = "lair_attack";

    public const string IdleReward = "idle_reward";
    public const string Arena = "arena";

    /// <summary>Draws in the tavern.</summary>
    public const string Draw = "draw";

    /// <summary>A reward for the time online was taken.</summary>
    public const string OnlineReward = "online_reward";

    /// <summary>Allies who were helped.</summary>
    public const string Help = "help";

    /// <summary>To the alliance's technology.</summary>
    public const string Donate = "donate";

    /// <summary>A line in the alliance's chat.</summary>
    public const string AllianceChat = "alliance_chat";

    /// <summary>Brought home from the map or from a beaten city; the target is the resource.</summary>
    public const string Gather = "gather", Plunder = "plunder";

    /// <summary>Monsters and lairs that were beaten; the target is their level.</summary>
    public const string Hunt = "hunt", Lair = "lair";

    /// <summary>A city buff was started; the target is its item.</summary>
    public const string CityBuff = "city_buff";

    public const string Alchemy = "alchemy";
    public const string Rename = "rename";
    public const string EnterMap = "enter_map";

    /// <summary>With companions: a search of the street, a visit, a dance, a game of cups.</summary>
    public const string LoverSearch = "lover_search", LoverVisit = "lover_visit", LoverDance = "lover_dance",
        LoverGame = "lover_game";
}
