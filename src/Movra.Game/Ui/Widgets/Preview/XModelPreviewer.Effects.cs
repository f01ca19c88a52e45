namespace Movra.Game;

// Effects on and around the model.
public partial class XModelPreviewer
{
    private const string FeetBone = "Attach_Bottom";

    private static readonly string[] s_hues = ["FXXT1", "FXXT2", "FXXT3", "FXXT4", "FXXT5", "FXXT6"];

    private SceneObject? m_fx;
    private SceneObject? m_hueFx;
    private string m_fxID = "";
    private string m_fx_hue_id = "";
    private bool m_fxChange;

    /// <summary>The id in the table "fx" of the effect on the model. A change takes effect in the next frame.</summary>
    [NotInTemplate]
    public string fxID
    {
        get => m_fxID;
        set
        {
            m_fxChange |= value != m_fxID;
            m_fxID = value;
        }
    }

    /// <summary>The id in the table "fx" of the effect that tints the model.</summary>
    [NotInTemplate]
    public string fx_hue_id
    {
        get => m_fx_hue_id;
        set
        {
            if (value == m_fx_hue_id)
                return;
            m_fx_hue_id = value;
            SetHue(value);
        }
    }

    /// <summary>Replaces the effect on the model.</summary>
    public void SetFxID(string id)
    {
        m_fxChange = false;
        ResourceObjectPool.instance.Free(m_fx);
        m_fx = null;
        InitAttachPoints();
        if (m_loadModel.value is not { } modelRoot || ConfigManager.GetConfig("fx", id) is not { } row)
            return;
        var bone = row.GetString("src_bone", FeetBone);
        if (modelRoot.FindSubObjectRecursive(bone) is null)
        {
            GlobalManager.LogException(new InvalidOperationException($"fail to find bone {bone} fx id:{id}"));
            return;
        }
        m_fx = ResourceObjectPool.instance.Allocate(modelRoot, row.GetString("res_path"));
        IsolateScene();
    }

    public void SetHue(string id)
    {
        if (m_loadModel.value is not { } modelRoot)
            return;
        RemoveHue();
        if (string.IsNullOrEmpty(id))
            return;
        var hueObject = new SceneObject(id, modelRoot);
        FxBuilder.instance.CreateFxObject(hueObject, id, "");
        if (hueObject.GetComponent<FxEffect>() is not { } fx)
        {
            Log.Error("fail to create hue fx " + id);
            Destroy(hueObject);
            return;
        }
        m_hueFx = hueObject;
        var parameters = JsonTree.Create("src_object", modelRoot);
        parameters.prototype = ConfigManager.GetConfig("fx", id);
        fx.Init(parameters);
        hueObject.SetLayerRecursively(layer);
    }

    /// <summary>Tints the model with a random colour effect.</summary>
    public void SetHueFx() => SetHue(s_hues[GlobalManager.GetRandomRangeInt(0, s_hues.Length - 1)]);

    public SceneObject? PlayFX(string path, float time) => PlayFX(path, time, Vector3.Zero, Vector3.One);

    /// <summary>Plays an effect at the model's position.</summary>
    /// <param name="time">The seconds until the effect is removed. With 0, it stays as long as the scene.</param>
    public SceneObject? PlayFX(string path, float time, Vector3 offset, Vector3 scale)
    {
        if (m_standPosition == null || GlobalManager.CreateTemplate(m_standPosition, path) is not { } fx)
            return null;
        fx.Transform.Position = m_standPosition.Transform.Position + offset;
        fx.Transform.LocalScale = scale;
        fx.SetLayerRecursively(layer);
        if (time > 0)
            Destroy(fx, time);
        return fx;
    }

    /// <summary>Adds an attachment point for effects at the model's feet, if the model has none.</summary>
    public void InitAttachPoints()
    {
        if (m_loadModel.value is not { } modelRoot || modelRoot.FindSubObjectRecursive(FeetBone) is not null)
            return;
        new SceneObject(FeetBone, modelRoot).Transform.Position =
            modelRoot.Transform.Position + new Vector3(0, 0.1f, 0);
    }

    /// <summary>
    /// Replaces the shader of glowing particles with one that also works in pictures with a transparent background.
    /// </summary>
    public static void FixShaders(SceneObject obj)
    {
        foreach (var renderer in obj.GetComponentsInChildren<Renderer>())
            if (renderer.Material?.Shader.Name == "Mobile/Particles/Additive")
                renderer.OwnMaterial.Shader = Shader.Find("Particles/AdditiveMask");
    }

    private void RemoveHue()
    {
        if (m_hueFx == null)
            return;
        m_hueFx.GetComponent<FxEffect>()?.Dispose();
        Destroy(m_hueFx);
        m_hueFx = null;
    }

    private void RemoveEffects()
    {
        RemoveHue();
        if (m_fx != null)
            ResourceObjectPool.instance.Free(m_fx);
        m_fx = null;
        m_fxChange = false;
        (m_fxID, m_fx_hue_id) = ("", "");
    }
}
