using Movra.Engine.Assets;
using Movra.Engine.Tests.Assets;

namespace Movra.Game.Tests.Data;

public class ConfigManagerTests : HostTest
{
    private readonly MemorySource _files = new();

    public ConfigManagerTests()
    {
        AssetStore.Current.Mount(_files);
        new SceneObject("root").AddComponent<ConfigManager>();
        ResourceManager.serverConfig = new JsonTree();
        AddTable("war_zone", "{}");
        AddTable("hero", """{"7":{"name":"Wulf","grow":{"hp":1,"atk":2}}}""");
    }

    public override void Dispose()
    {
        GlobalManager.IS_NEW_MAP = false;
        GlobalManager.MAP_ID = 1;
        GlobalManager.main_actor = null;
        ResourceManager.serverConfig = new JsonTree();
        base.Dispose();
    }

    [Fact]
    public void Rows_are_cached_and_read_only()
    {
        var row = ConfigManager.GetConfig("hero", 7)!;
        AddTable("hero", "{}");

        Assert.Same(row, ConfigManager.GetConfig("config/hero.json", "7"));
        Assert.Throws<InvalidOperationException>(() => row.SetInt("x", 1));
        Assert.Null(ConfigManager.GetConfig("hero", "8"));
        Assert.Null(ConfigManager.GetConfig("hero", ""));
        Assert.Null(ConfigManager.GetConfig("building", null));
        Assert.False(ConfigManager.IsLoaded("building"));
    }

    [Fact]
    public void Missing_or_broken_table_is_logged_and_can_be_loaded_later()
    {
        AddTable("misc", "{\"1\":");

        Assert.Equal(5, ConfigManager.misc.GetInt("any", 5));
        Assert.Null(ConfigManager.GetConfig("item2"));
        Assert.Equal(["fail to parse json misc", "fail to load misc", "fail to load item2"], GetLoggedErrors());

        AddTable("item2", """{"1":{}}""");
        AssetStore.Current.Mount(_files);
        Assert.NotNull(ConfigManager.GetConfig("item2", 1));
    }

    [Theory]
    [InlineData(false, 1, "task_daily", "task_daily1")]
    [InlineData(true, 1, "task_daily", "task_daily")]
    [InlineData(true, 2, "kelda_wonder_coordinate", "kelda_wonder_coordinate_new_58")]
    [InlineData(true, 1, "kelda_wonder_coordinate", "kelda_wonder_coordinate_new")]
    [InlineData(false, 2, "kelda_wonder_coordinate", "kelda_wonder_coordinate")]
    [InlineData(true, 1, "kelda_buff_type", "kelda_buff_type")]
    [InlineData(false, 1, "kelda_buff_type", "kelda_buff_type_old")]
    [InlineData(false, 2, "map_coordinate", "map_coordinate_58")]
    public void Table_name_depends_on_the_map(bool newMap, int mapId, string name, string expectedTable)
    {
        GlobalManager.IS_NEW_MAP = newMap;
        GlobalManager.MAP_ID = mapId;

        Assert.Equal(expectedTable, ConfigManager.GetScriptName(name));
    }

    [Fact]
    public void Table_name_depends_on_the_war_zone()
    {
        AddTable("war_zone", """
            {"1":{"war1":"task","war3":"task_c"},"2":{"war1":"task","war3":"other"},"3":{},"4":{"war1":"hero","war3":""}}
            """);
        Assert.Equal("task", ConfigManager.GetScriptName("task"));

        var actor = new SceneObject("actor");
        var store = actor.AddComponent<PropController>();
        GlobalManager.main_actor = actor;
        Assert.Equal("task", ConfigManager.GetScriptName("task"));
        store.SetInt("cross_zone", 3);
        Assert.Equal("task_c", ConfigManager.GetScriptName("task"));
        Assert.Equal("hero", ConfigManager.GetScriptName("hero"));

        Assert.Equal(
            [
                "table<war_zone> have multiple identical elements:task", "table<war_zone> have null elements",
                "PropController is null", "cross_zone is null", "cross_zone:hero - war3 is null",
            ],
            Logged.Where(line => line.Kind == LogSeverity.Exception)
                .Select(line => line.Text.Split('\n')[0].Split(": ", 2)[1]));
    }

    [Fact]
    public void Publisher_replaces_or_extends_tables()
    {
        AddTable("script_fix", """
            {"hero":{"ex_mode":2,"north":"hero_n"},"item":{"ex_mode":1,"north":"item_n"},"absent":{"ex_mode":2,"north":"hero_n"}}
            """);
        AddTable("hero_n", """{"7":{"grow":{"hp":9}},"8":{}}""");
        AddTable("item_n", """{"1":{"n":1}}""");
        ResourceManager.serverConfig = JsonTree.Create("publisher_name", "north");
        ConfigManager.AddPreloadScriptNames(["script_fix"]);
        ConfigManager.Preload();

        Assert.Equal("""{"7":{"name":"Wulf","grow":{"hp":9,"atk":2}},"8":{}}""",
            ConfigManager.Table("hero").ToString());
        Assert.Equal(1, ConfigManager.GetConfig("item", 1)!.GetInt("n"));
        Assert.Same(JsonTree.Empty, ConfigManager.GetConfig("absent"));
    }

    [Fact]
    public void Binary_table_is_returned_as_bytes()
    {
        _files.Add("config/mapBinary.bytes", [1, 2, 0, 255]);

        Assert.Equal([1, 2, 0, 255], ConfigBytesMgr.GetConfig("mapBinary"));
        Assert.Null(ConfigBytesMgr.GetConfig("none"));
    }

    private void AddTable(string name, string json) => _files.Add($"config/{name}.json", json);

    private IEnumerable<string> GetLoggedErrors() =>
        Logged.Where(line => line.Kind == LogSeverity.Error).Select(line => line.Text);
}
