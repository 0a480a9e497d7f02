namespace Testing; public static class Rig {}
