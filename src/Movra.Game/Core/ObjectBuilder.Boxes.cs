namespace Movra.Game;

public sealed partial class ObjectBuilder
{
    public static SceneObject? CreateBox(JsonTree item, Vector3 pos, Quaternion orient, StdCallbackFunc? cb) =>
        CreateBox<ItemBoxController>(ITEM_BOX_RES, "box", pos, orient, box => box.Init(item, cb));

    public static SceneObject? CreateMoneyBox(int count, Vector3 pos, Quaternion orient, StdCallbackFunc? cb) =>
        CreateBox<MoneyBoxController>(MONEY_BOX_RES, "box", pos, orient, box => box.Init(count, cb));

    public static SceneObject? CreateExploreBox(string path, Vector3 pos, Quaternion orient, bool isAutoOpen,
        CsCallbackFunc? cb) =>
            CreateBox<ExploreBoxController>(path, path, pos, orient, box => box.Init(isAutoOpen, cb));

    private static SceneObject? CreateBox<T>(string path, string name, Vector3 pos, Quaternion orient, Action<T> init)
        where T : BoxController, new()
    {
        if (ResourceObjectPool.instance.Allocate(GlobalManager.sceneRoot, path, pos, orient) is not { } box)
            return null;
        (box.Name, box.Tag, box.Layer) = (name, "Box", Layers.Get("Box"));
        // A reused object may still have the component of another kind of box.
        if (box.GetComponent<BoxController>() is { } old and not T)
            DestroyNow(old);
        init(box.CheckAddComponent<T>());
        return box;
    }
}
