namespace Movra.Game;

/// <summary>
/// A panel that code fills with rows, texts and other widgets. Their look depends on a style: a row of the table "css"
/// that names their templates and sets sizes and distances. Clear the panel, add the content, and then call <see
/// cref="Layout"/> once.
/// </summary>
public partial class XLayout : Widget
{
    private const string PoolType = "xlayout";

    /// <summary>The widgets in the order in which they were added and are placed.</summary>
    private readonly List<Widget> m_children = [];

    private Sprite? m_background;

    public enum Direction
    {
        Horizontal = 0,
        Vertical = 1,
    }

    public Direction dir { get; set; } = Direction.Vertical;

    /// <summary>The nearest layout that contains this one.</summary>
    public XLayout? parentLayout => Object.Parent?.GetComponentInParent<XLayout>();

    public void Init(Direction dir)
    {
        this.dir = dir;
        (Width, Height) = (2, 2);
    }

    /// <returns>The new row.</returns>
    public XLayout AddHorizontal() => AddLayout(Direction.Horizontal);

    /// <returns>The new column.</returns>
    public XLayout AddVertical() => AddLayout(Direction.Vertical);

    public XLayout AddLayout(Direction dir)
    {
        var layout = AllocateLayout(Object);
        layout.Init(dir);
        m_children.Add(layout);
        return layout;
    }

    /// <summary>Measures and places all content, starting with the innermost rows.</summary>
    public void Layout()
    {
        __Layout();
        UIMgr.AdjustDepthRecursive(Object, true, 0);
    }

    /// <summary>Shows a sprite behind the whole panel.</summary>
    public void SetBkSprite(string name)
    {
        if (m_background == null)
        {
            m_background = WidgetTree.AddWidget<Sprite>(Object, "background");
            m_background.Object.SiblingIndex = 0;
            (m_background.Left, m_background.Right, m_background.Top, m_background.Bottom) = (0, 0, 0, 0);
        }
        m_background.SetSpriteName(name);
    }

    /// <summary>
    /// Removes all content and styles. If the layout came from the pool, it also returns to the pool.
    /// </summary>
    public void Clear()
    {
        ResetStyle();
        if (Object.GetComponent<PoolController>() is not { state: not PoolController.STATE.FREE })
        {
            OnDestroyObjectNoRecursive();
            return;
        }
        if (m_background != null)
            Destroy(m_background.Object);
        m_background = null;
        UIObjectPool.instance.Free(Object);
    }

    /// <summary>Removes all content. Also called by the pool when a layout is returned.</summary>
    [Callable]
    public void OnDestroyObjectNoRecursive()
    {
        foreach (var child in m_children)
        {
            if (child == null)
                continue;
            if (child is XLayout layout)
                layout.Clear();
            else
                Destroy(child.Object);
        }
        m_children.Clear();
    }

    private static XLayout AllocateLayout(SceneObject parent)
    {
        var obj = UIObjectPool.instance.Allocate(parent, PoolType, Vector3.Zero, Quaternion.Identity, static () =>
        {
            var layoutObject = new SceneObject();
            layoutObject.AddComponent<XLayout>();
            return layoutObject;
        });
        obj.Name = PoolType;
        obj.SetLayerRecursively(parent.Layer);
        return obj.Need<XLayout>();
    }

    private void __AddWidget(Widget widget)
    {
        m_children.Add(widget);
        __Layout();
    }
}
