/*
 * Checks that game objects are assembled correctly from table rows and templates: the main actor,
 * units, riders, effects and corpses. The constructor supplies small tables and models, and
 * creates _side, the actor to whose formation new units belong. The tests then pass JSON data to
 * ObjectBuilder and inspect the components, layers, positions and attributes of the result.
 * Builders that return a routine need the host to run before the routine has a value.
 */
using System.Numerics;
using Movra.Engine.Preferences;

namespace Movra.Game.Tests.Core;

public class ObjectBuilderTests : GameTest
{
    private readonly SceneObject _side;

    public ObjectBuilderTests()
    {
        Files.Add("config/hero.json", """{"101":{"type":"hero","res_path":"units/knight","radius":2}}""");
        Files.Add("config/monster.json", """
            {"7":{"res_path":"units/knight","monster_type":"tower","n_cp":{"hp":100},"n_cp_grow":{"hp":10,"atk":4},
                "monster_prop_factor":{"hp":2},"skill":{"s1":{},"s2":{}}}}
            """);
        Files.Add("config/skill.json", """{"s1":{"activate_level":3},"s2":{"activate_level":50}}""");
        Files.Add("config/fx.json", """{"spark":{"type":"scene"}}""");
        Files.Add("units/knight.xml", "<template/>");
        Files.Add("units/horse.xml",
            """<template><object name="horse"><object name="Ride_On" y="1"/></object></template>""");
        _side = ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DONT_DELETE, new JsonTree());
    }

    [Fact]
    public void Main_actor_is_available_only_after_all_its_controllers_have_started()
    {
        var events = new List<string>();
        Game.eventService.SetEventListener("main_player_create", null,
            _ => events.Add("created " + PreferenceStore.Current.GetString("actor_name")));
        var first = Create("""{"name":"Ann","lord":{"name":"Ann","lv":5,"uid":"u1","uidk":"k1"}}""");
        var second = Create("""{"name":"Bob","id":"7","lord":{"name":"Bob"}}""");

        // The event comes before the name is saved: the first actor finds no name, and the second
        // still finds Ann's.
        Assert.Equal(["created ", "created Ann"], events);
        Assert.Equal("7", PreferenceStore.Current.GetString("actor_id"));
        Assert.Same(second, GlobalManager.main_actor);
        // A new main actor replaces the old one, which is destroyed.
        Assert.True(first.IsDestroyed);
        Assert.Equal("/Root/Bob", second.Path);
        Assert.All(second.Components.OfType<XSmartBehaviour>(), c => Assert.True(c.isStarted));
        // The order and number of components are fixed, so adding a controller to the main actor
        // means adjusting these lines.
        Assert.IsType<TaskController>(second.Components[^1]);
        Assert.Equal(2 + 74, second.Components.Count);
        Assert.StartsWith("c-", second.GetPropController().GetString("camp"));

        SceneObject Create(string data)
        {
            var routine = Game.StartStepRoutine<SceneObject>(ObjectBuilder.CreateMainPlayer(JsonTree.Parse(data)!));
            // The routine advances with the host's frames and must finish within this time, or
            // Value would not be set.
            Host.Run(0.2f);
            return routine.Value!;
        }
    }

    [Fact]
    public void Monster_attributes_depend_on_its_table_row_level_and_wave()
    {
        var monster = JsonTree.Parse("""{"id":"7","level":20,"wave_monster_factor":{"hp":3,"def":5}}""")!;
        ObjectBuilder.instance.CalMonsterProp(monster);

        // The base of 100 plus the growth of 10 times the row's factor 2 and the wave's factor 3
        // gives 160. With neither base nor factors, atk is just its growth of 4.
        Assert.Equal(160, monster.GetFloat("n_cp.hp"));
        Assert.Equal(4, monster.GetFloat("n_cp.atk"));
        // A factor alone creates nothing: def has no base and no growth. The default of -1 shows
        // that a 0 is really stored.
        Assert.Equal(0, monster.GetFloat("n_cp.def", -1));
        Assert.True(monster.GetBool("skill.s1.usable"));
        // The skill needs level 50 and the monster has 20, so it is locked, yet it still receives
        // the monster's level.
        Assert.False(monster.GetBool("skill.s2.usable"));
        Assert.Equal(20, monster.GetInt("skill.s2.level"));
    }

    [Theory]
    [InlineData("101", "XObject", true)]
    [InlineData("7", "Tower", false)]
    public void Unit_is_built_from_its_table_row(string id, string layer, bool isHero)
    {
        var unit = ObjectBuilder.instance.CreateXObject(_side, JsonTree.Create("id", id), new Vector3(1, 0, 2),
            Quaternion.Identity)!;

        Assert.Equal((layer, "XObject"), (Layers.NameOf(unit.Layer), unit.Tag));
        Assert.Equal(new Vector3(1, 0, 2), unit.GetPosition());
        Assert.Equal(isHero, unit.GetComponent<RageController>() != null);
        Assert.Equal(!isHero, unit.GetComponent<TowerController>() != null);
        // Hero and tower alike are entered in the formation of the side that they were created
        // for.
        Assert.True(_side.GetFormationController().IsMyHero(unit));
        Assert.IsType<XObjectController>(unit.Components.OfType<XBattleSmartBehaviour>().Last());
        var uid = unit.GetPropController().GetString("uid");
        // The uid is fixed once the unit exists; a refused change must leave the old value in
        // place.
        Assert.Throws<InvalidOperationException>(() => unit.GetPropController().SetString("uid", "other"));
        Assert.Equal(uid, unit.GetPropController().GetString("uid"));
    }

    [Fact]
    public void Rider_sits_on_its_mount()
    {
        var routine = Game.StartStepRoutine<SceneObject>(ObjectBuilder.instance.CreateXObjectAsync(
            _side, JsonTree.Create("id", "101", "ride_path", "units/horse"), new Vector3(5)));
        Host.Run(0.1f);

        Assert.Equal("horse", routine.Value!.Name);
        // The routine returns the mount, not the rider. The rider hangs below Ride_On and sits at
        // that point, 1 above the ground, rather than at the position passed in.
        Assert.Equal(new Vector3(0, 1, 0), routine.Value.Need("Ride_On").Children[0].GetPosition());
    }

    [Fact]
    public void Unit_without_a_model_is_not_created()
    {
        Assert.Null(
            ObjectBuilder.instance.CreateXObject(_side, JsonTree.Create("id", "101", "res_path", "units/none"), default,
                Quaternion.Identity));
        Assert.Contains(Logged, line => line.Text == "res==null units/none");
    }

    [Fact]
    public void Effects_are_pooled_by_type()
    {
        var first = ObjectBuilder.CreateFxEffect(JsonTree.Create("fx_id", "spark"))!;
        var uid = first.Need<FxEffect>().uid;
        ObjectBuilder.DestroyFxEffect(uid);
        Assert.Empty(FxBuilder.instance.fxs);

        var second = ObjectBuilder.CreateFxEffect(JsonTree.Create("fx_id", "spark"))!;
        // The object is reused but gets a new uid, so an old uid cannot be mistaken for the new
        // effect.
        Assert.Same(first, second);
        Assert.NotEqual(uid, second.Need<FxEffect>().uid);
        Assert.Null(ObjectBuilder.CreateFxEffect(JsonTree.Create("fx_id", "unknown", "type", "strange")));
        Assert.Contains(Logged, line => line.Text == "create fx error:unknown");
    }

    [Fact]
    public void Corpse_lies_on_the_terrain()
    {
        Files.Add("mubei.xml", """<template><object name="mubei_body"/></template>""");
        var terrain = new SceneObject(
            "ground") { Layer = Layers.Get("Terrain") }.AddComponent<Movra.Engine.Physics.BoxCollider>();
        terrain.Size = new Vector3(10, 2, 10);

        var corpse = ObjectBuilder.CreateCorpse(new Vector3(3, 50, 3))!;
        // The box is 2 high around 0, so its top is at 1, and the corpse drops there from 50. It
        // reaches only 5 to each side, so x = 30 has no ground and yields null.
        Assert.Equal(1, corpse.GetPosition().Y, 3);
        Assert.True(corpse.IsCorpse());
        Assert.Null(ObjectBuilder.CreateCorpse(new Vector3(30, 0, 3)));
    }
}
