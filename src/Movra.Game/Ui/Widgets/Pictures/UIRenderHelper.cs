namespace Movra.Game;

/// <summary>Updates the panel that contains a camera just before the camera draws.</summary>
public sealed class UIRenderHelper : Component
{
    private Camera? m_camera;
    private Panel? m_panel;

    protected override void OnEnabled()
    {
        m_camera = Object.GetComponent<Camera>();
        if (m_camera != null)
            m_camera.Culling += Render;
    }

    protected override void OnDisabled()
    {
        if (m_camera is not null)
            m_camera.Culling -= Render;
    }

    private void Render()
    {
        if (m_panel == null)
            m_panel = Object.GetComponentInParent<Panel>();
        if (m_panel is { IsRunning: true })
            m_panel.Refresh();
    }
}
