namespace Movra.Game.Tests.Items;

/// <summary>Base of tests of items: a player without a server, whose bag the tests fill.</summary>
public abstract class ItemTest : GameTest
{
    private SceneObject? _player;

    protected SceneObject Player => _player ??= Enter();

    protected PropController Store => Player.GetPropController();

    protected ZubItemController Items => Player.GetZubItemController();

    protected static int Now => TimeMgr.instance.GetTimeStamp();

    /// <summary>Replaces the rules that a test needs.</summary>
    protected void Table(string name, string json) => Files.Add($"config/{name}.json", json);

    private SceneObject Enter() => CreatePlayer(JsonTree.Parse("""
        {"id":"1","uidk":"1_1","k":1,"lord":{"uidk":"1_1","lv":5,"k":1},"user_info":{"vip_lv":0,"score":{"D":100,"G":4000}},
         "bagView":{"item_list":{}},"maincity":{"building_list":{}}}
        """)!);
}
