namespace Movra.Game;

/// <summary>
/// Creates the objects of the game's logic: the main actor, the sides of a battle, units and effects.
/// </summary>
public sealed partial class ObjectBuilder : XSmartBehaviour
{
    public const string MUBEI_RES = "mubei";
    public const string MUBEI_RES_SERVER = "mubei_server";
    public const string ITEM_BOX_RES = "chest";
    public const string MONEY_BOX_RES = "money/money_box";
    public const string SHADOW_RES = "shadow";

    public static ObjectBuilder instance { get; private set; } = null!;

    /// <summary>The template of the shadow under units in replays.</summary>
    public static Template? shadowAsset { get; private set; }

    public IEnumerator LateInit()
    {
        if (BattleMgr.instance.isNoGraphics)
            yield break;
        var load = this.StartStepRoutine<Template>(ResourceManager.LoadAssetAsync<Template>(SHADOW_RES));
        yield return load.routineHandle;
        shadowAsset = load.Value;
        if (shadowAsset == null)
            Log.Error("w.Value==null shadow");
    }

    /// <summary>
    /// Creates an object from a template. If no position and rotation are given, the object is placed at its parent's
    /// origin.
    /// </summary>
    public IEnumerator CreateTemplateAsync(SceneObject? parent, string path, Vector3 pos = default,
        Quaternion? orient = null)
    {
        var load = this.StartStepRoutine<Template>(ResourceManager.LoadAssetAsync<Template>(path));
        yield return load.routineHandle;
        if (load.Value is { } template)
            yield return Instantiate(template, parent, pos, orient ?? Quaternion.Identity);
        else
            Log.Error("fail to find prefab " + path);
    }

    /// <summary>Tests the pool of effects by creating and freeing an effect 100 times.</summary>
    public override IEnumerator Test()
    {
        var player = GlobalManager.main_actor!;
        var unit = this.StartStepRoutine<SceneObject>(
            CreateXObjectAsync(player, TestControllerBase.GetHeroes(player).First()));
        yield return unit.routineHandle;
        for (var i = 0; i < 100; i++)
            DestroyFxEffect(
                CreateFxEffect(JsonTree.Create("fx_id", "hit", "src_object", unit.Value))!.Need<FxEffect>());
        Destroy(unit.Value);
    }

    internal static SceneObject Instantiate(Template template, SceneObject? parent, Vector3 pos, Quaternion orient)
    {
        var created = template.Instantiate();
        created.Transform.Position = pos;
        created.Transform.Rotation = orient;
        if (parent != null)
            SceneObjectEx.SetParent(created, parent, resetLocal: pos == Vector3.Zero && orient == Quaternion.Identity);
        return created;
    }

    protected override void OnCreated() => instance = this;
}
