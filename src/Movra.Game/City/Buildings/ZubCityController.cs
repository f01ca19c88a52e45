namespace Movra.Game;

/// <summary>
/// The player's city: its buildings by slot, its building queues, and the requests to the server about them.
/// </summary>
public partial class ZubCityController : XActorBehaviour
{
    private const string CastleSlot = "1";

    private SceneObject? m_cityRoot;

    /// <summary>
    /// Whether a construction or research has started while the player has no alliance. The queues then suggest joining
    /// an alliance.
    /// </summary>
    public bool HelpJoinUnionFlag { get; set; }

    /// <summary>Whether the player has already been invited to join an alliance that could help with healing.</summary>
    public bool IsOpenedJoinUnionFlag { get; set; }

    public SceneObject? cityRoot => m_cityRoot != null ? m_cityRoot : m_cityRoot = GameHost.Current.Scenes.Find("City");

    /// <summary>Everything that the client knows about the player.</summary>
    public JsonTree ZubCfg => Store.m_jsonTree;

    /// <summary>The player's alliance.</summary>
    public JsonTree? Group => Store.GetSubJsonTree("group");

    /// <summary>The player's resources.</summary>
    public JsonTree SelfRes => Store.GetSubJsonTree("user_info.score") ?? new JsonTree();

    public JsonTree? BuildingList => Store.GetSubJsonTree("maincity.building_list");

    /// <summary>The first building queue.</summary>
    public JsonTree? BuildingQueue => GetBuildQueueData(1);

    public JsonTree BuildingQueueList => Store.GetSubJsonTree("maincity.queue") ?? new JsonTree();

    /// <summary>The diamonds that the diamond factory is making or has finished, or null.</summary>
    public JsonTree? CombineDiamond => Store.GetSubJsonTree("maincity.combine_diamond");

    public int castleLevel => GetBuildLvByIdu(CastleSlot);

    /// <summary>How many soldiers the castle's level allows in a march.</summary>
    public int maxArmySize => CastleEffect("soldier_limit");

    /// <summary>How many heroes the castle's level allows in a march.</summary>
    public int maxHeroSize => CastleEffect("hero_limit");

    private static int Now => TimeMgr.instance.GetTimeStamp();

    private PropController Store => Object.GetPropController();

    private MainActorController Lord => Object.GetMainActorController();

    private static ZubBridge Server => GlobalManager.requestMgr;

    private static string BuildingMember(string slotId, string member) =>
        $"maincity.building_list.{slotId}.{member}";

    private static void Request(string action, JsonTree request, UIEventCallback handler) =>
        Server.Request(action, request, (_, _, _, reply) => handler(reply));

    private int CastleEffect(string name) =>
        GetBuildingCfg(EnumBuildName.Castle, castleLevel)?.GetInt("effect." + name) ?? 0;
}
