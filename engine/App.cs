namespace Engine; public static class App {}
