namespace Movra.Game;

// Effects on and around the model.
public partial class XModelPreviewer
{
    private const string Feet = "Attach_Bottom";

    private static readonly string[] s_hues = ["FXXT1", "FXXT2", "FXXT3", "FXXT4", "FXXT5", "FXXT6"];

    private SceneObject? m_fx;
    private SceneObject? m_hueFx;
    private string m_fxID = "";
    private string m_fx_hue_id = "";
    private bool m_fxChange;

    /// <summary>An effect of the table "fx" that the model wears from the next frame on.</summary>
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

    /// <summary>An effect of the table "fx" that colours the model.</summary>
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

    /// <summary>Gives the model an effect in place of the one that it wears.</summary>
    public void SetFxID(string id)
    {
        m_fxChange = false;
        ResourceObjectPool.instance.Free(m_fx);
        m_fx = null;
        InitAttachPoints();
        if (m_loadModel.value is not { } shown || ConfigManager.GetConfig("fx", id) is not { } row)
            return;
        var bone = row.GetString("src_bone", Feet);
        if (shown.FindSubObjectRecursive(bone) is null)
        {
            GlobalManager.LogException(new InvalidOperationException($"fail to find bone {bone} fx id:{id}"));
            return;
        }
        m_fx = ResourceObjectPool.instance.Allocate(shown, row.GetString("res_path"));
        ShowOnlyHere();
    }

    public void SetHue(string id)
    {
        if (m_loadModel.value is not { } shown)
            return;
        DropHue();
        if (string.IsNullOrEmpty(id))
            return;
        var go = new SceneObject(id, shown);
        FxBuilder.instance.CreateFxObject(go, id, "");
        if (go.GetComponent<FxEffect>() is not { } fx)
        {
            Log.Error("fail to create hue fx " + id);
            Destroy(go);
            return;
        }
        m_hueFx = go;
        var ps = JsonTree.Create("src_object", shown);
        ps.prototype = ConfigManager.GetConfig("fx", id);
        fx.Init(ps);
        go.SetLayerRecursively(layer);
    }

    /// <summary>Colours the model at random.</summary>
    public void SetHueFx() => SetHue(s_hues[GlobalManager.GetRandomRangeInt(0, s_hues.Length - 1)]);

    public SceneObject? PlayFX(string path, float time) => PlayFX(path, time, Vector3.Zero, Vector3.One);

    /// <summary>Plays an effect where the model stands.</summary>
    /// <param name="time">Seconds until it goes; 0 lets it stay as long as the scene.</param>
    public SceneObject? PlayFX(string path, float time, Vector3 offset, Vector3 scale)
    {
        if (m_object_pos == null || GlobalManager.CreateTemplate(m_object_pos, path) is not { } fx)
            return null;
        fx.Transform.Position = m_object_pos.Transform.Position + offset;
        fx.Transform.LocalScale = scale;
        fx.SetLayerRecursively(layer);
        if (time > 0)
            Destroy(fx, time);
        return fx;
    }

    /// <summary>Makes sure that effects find the model's feet.</summary>
    public void InitAttachPoints()
    {
        if (m_loadModel.value is not { } shown || shown.FindSubObjectRecursive(Feet) is not null)
            return;
        new SceneObject(Feet, shown).Transform.Position = shown.Transform.Position + new Vector3(0, 0.1f, 0);
    }

    /// <summary>Gives glowing particles the shader for pictures that are see-through.</summary>
    public static void FixShaders(SceneObject go)
    {
        foreach (var renderer in go.GetComponentsInChildren<Renderer>())
            if (renderer.Material?.Shader.Name == "Mobile/Particles/Additive")
                renderer.OwnMaterial.Shader = Shader.Find("Particles/AdditiveMask");
    }

    private void DropHue()
    {
        if (m_hueFx == null)
            return;
        m_hueFx.GetComponent<FxEffect>()?.Dispose();
        Destroy(m_hueFx);
        m_hueFx = null;
    }

    private void DropEffects()
    {
        DropHue();
        if (m_fx != null)
            ResourceObjectPool.instance.Free(m_fx);
        m_fx = null;
        m_fxChange = false;
        (m_fxID, m_fx_hue_id) = ("", "");
    }
}
