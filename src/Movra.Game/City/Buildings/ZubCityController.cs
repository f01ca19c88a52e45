namespace Movra.Game;

/// <summary>
/// The player's city: its buildings by slot, its building queues, and the requests to the server about them.
/// </summary>
public partial class ZubCityController : XActorBehaviour
{
    private const string CastleSlot = "1";

    private SceneObject? m_cityRoot;

    /// <summary>
    /// Whether a construction or study has started while the player has no alliance. The queues then suggest joining
    /// one.
    /// </summary>
    public bool HelpJoinUnionFlag { get; set; }

    public bool IsOpenedJoinUnionFlag { get; set; }

    public SceneObject? cityRoot => m_cityRoot != null ? m_cityRoot : m_cityRoot = GameHost.Current.Scenes.Find("City");

    public JsonTree ZubCfg => Store.m_jsonTree;

    /// <summary>The player's alliance.</summary>
    public JsonTree? Group => Store.GetSubJsonTree("group");

    public JsonTree SelfRes => Store.GetSubJsonTree("user_info.score") ?? new JsonTree();

    public JsonTree? BuildingList => Store.GetSubJsonTree("maincity.building_list");

    public JsonTree? BuildingQueue => GetBuildQueueData(1);

    public JsonTree BuildingQueueList => Store.GetSubJsonTree("maincity.queue") ?? new JsonTree();

    public JsonTree? CombineDiamond => Store.GetSubJsonTree("maincity.combine_diamond");

    public int castleLevel => GetBuildLvByIdu(CastleSlot);

    public int maxArmySize => CastleEffect("soldier_limit");

    public int maxHeroSize => CastleEffect("hero_limit");

    private static int Now => TimeMgr.instance.GetTimeStamp();

    private PropController Store => Object.GetPropController();

    private MainActorController Lord => Object.GetMainActorController();

    private static ZubBridge Server => GlobalManager.requestMgr;

    private static string BuildingMember(string build_idu, string member) =>
        $"maincity.building_list.{build_idu}.{member}";

    private static void Request(string action, JsonTree request, UIEventCallback handler) =>
        Server.Request(action, request, (_, _, _, reply) => handler(reply));

    private int CastleEffect(string name) =>
        GetBuildingCfg(EnumBuildName.Castle, castleLevel)?.GetInt("effect." + name) ?? 0;
}
