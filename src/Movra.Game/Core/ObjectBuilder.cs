namespace Movra.Game;

/// <summary>
/// Builds the objects that the game's logic runs on: the main actor, the sides of a battle, units and effects.
/// </summary>
public sealed partial class ObjectBuilder : XSmartBehaviour
{
    public const string MUBEI_RES = "mubei";
    public const string MUBEI_RES_SERVER = "mubei_server";
    public const string ITEM_BOX_RES = "chest";
    public const string MONEY_BOX_RES = "money/money_box";
    public const string SHADOW_RES = "shadow";

    public static ObjectBuilder instance { get; private set; } = null!;

    /// <summary>The shadow under replayed units.</summary>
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
    /// Makes an object from a template and hangs it under a parent, at its origin for a pose that is none.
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

    /// <summary>The factory's self-test: one pooled effect, made and taken back many times.</summary>
    public override IEnumerator Test()
    {
        var player = GlobalManager.main_actor!;
        var unit = this.StartStepRoutine<SceneObject>(
            CreateXObjectAsync(player, TestControllerBase.HeroesOf(player).First()));
        yield return unit.routineHandle;
        for (var i = 0; i < 100; i++)
            DestroyFxEffect(
                CreateFxEffect(JsonTree.Create("fx_id", "hit", "src_object", unit.Value))!.Need<FxEffect>());
        Destroy(unit.Value);
    }

    internal static SceneObject Instantiate(Template template, SceneObject? parent, Vector3 pos, Quaternion orient)
    {
        var made = template.Instantiate();
        made.Transform.Position = pos;
        made.Transform.Rotation = orient;
        if (parent != null)
            SceneObjectEx.SetParent(made, parent, resetLocal: pos == Vector3.Zero && orient == Quaternion.Identity);
        return made;
    }

    protected override void OnCreated() => instance = this;
}
