namespace Movra.Game.Tests.Items;

/// <summary>Base class of tests of items that need no server. The player's bag is empty at first.</summary>
public abstract class ItemTest : GameTest
{
    private SceneObject? _player;

    protected SceneObject Player => _player ??= CreateNewPlayer();

    protected PropController Store => Player.GetPropController();

    protected ZubItemController Items => Player.GetZubItemController();

    protected static int Now => TimeMgr.instance.GetTimeStamp();

    /// <summary>Replaces a configuration table.</summary>
    protected void SetTable(string name, string json) => Files.Add($"config/{name}.json", json);

    private SceneObject CreateNewPlayer() => CreatePlayer(JsonTree.Parse("""
        {"id":"1","uidk":"1_1","k":1,"lord":{"uidk":"1_1","lv":5,"k":1},"user_info":{"vip_lv":0,"score":{"D":100,"G":4000}},
         "bagView":{"item_list":{}},"maincity":{"building_list":{}}}
        """)!);
}
