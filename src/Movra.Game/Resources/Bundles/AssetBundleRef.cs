namespace Movra.Game;

/// <summary>Keeps the bundle loaded from which its scene object was created.</summary>
public sealed class AssetBundleRef : Component
{
    private IWaitForLoadAssetBundle? m_reqAssetBundle;

    public void Init(string res_path)
    {
        var before = m_reqAssetBundle;
        m_reqAssetBundle = AssetBundleManager.instance.LoadBundleOfAsset(res_path);
        m_reqAssetBundle?.IncRef();
        before?.DecRef();
    }

    protected override void OnDestroyed() => m_reqAssetBundle?.DecRef();
}
